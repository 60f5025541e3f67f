namespace Sixfold.Game.Data;

/// <summary>A copy of the profile that didn't count.</summary>
/// <param name="File">Where it lies.</param>
/// <param name="Loss">What it has of its own.</param>
/// <param name="IsFromHere">It was this device's.</param>
internal sealed record KeptCopy(string File, ProfileLoss Loss, bool IsFromHere);
