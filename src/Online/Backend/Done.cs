namespace Sixfold.Online.Backend;

/// <summary>The answer of a request that has nothing to tell but its success.</summary>
public sealed record Done;
