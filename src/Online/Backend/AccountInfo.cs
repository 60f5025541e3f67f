namespace Sixfold.Online.Backend;

/// <summary>An account as others may see it. Links are listed for the own account only.</summary>
public sealed record AccountInfo(string PlayerId, string? DisplayName, string? AvatarUrl, IReadOnlyList<IdentityLink> Links)
{
    public IdentityLink? FindLink(string provider) => Links.FirstOrDefault(link => link.Provider == provider);
}
