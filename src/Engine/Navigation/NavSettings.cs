namespace Sixfold.Engine;

/// <summary>The size and abilities of the walkers that the ground is made for, in metres and degrees.</summary>
internal sealed record NavSettings(float Cell = 0.2f, float Radius = 0.3f, float Height = 1.8f, float Climb = 0.4f, float MaxSlope = 50);
