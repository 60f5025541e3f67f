namespace Sixfold.Online.Backend;

/// <param name="Name">What the player signs in with: a mail address or a name.</param>
public sealed record IdentityLink(string Provider, string IdentityId, string Name);
