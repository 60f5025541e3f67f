namespace Sixfold.Online.Backend;

/// <summary>A finished sign-in at the identity provider.</summary>
/// <param name="Code">Opens the account that this identity is linked to, for some minutes. A secret.</param>
public sealed record IdentityAnswer(string Provider, string IdentityId, string Name, string Code)
{
    /// <summary>Keeps the code out of logs.</summary>
    public override string ToString() => $"{Provider} {Name}";
}
