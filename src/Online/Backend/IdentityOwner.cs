namespace Sixfold.Online.Backend;

/// <param name="PlayerId">The account that the identity is linked to.</param>
public sealed record IdentityOwner(string IdentityId, string PlayerId);
