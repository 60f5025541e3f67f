namespace Sixfold.Game.Data;

/// <summary>A copy of the profile that lost against another one.</summary>
/// <param name="File">Where it lies.</param>
/// <param name="Loss">The progress that only this copy has.</param>
/// <param name="IsFromHere">It was the profile on this device, not the backend's copy.</param>
internal sealed record KeptCopy(string File, ProfileLoss Loss, bool IsFromHere);
