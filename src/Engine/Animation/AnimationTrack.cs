using System.Numerics;

namespace Sixfold.Engine;

/// <summary>One part's place through a clip. A list has one entry where nothing moves, none where the clip says nothing.</summary>
internal sealed class AnimationTrack
{
    public required string Part { get; init; }

    /// <summary>Seconds from the first pose to the last.</summary>
    public required float Length { get; init; }

    public required Vector3[] Positions { get; init; }

    public required Quaternion[] Rotations { get; init; }

    public required Vector3[] Scales { get; init; }

    public Vector3 Position(float time) => At(Positions, time);

    public Vector3 Scale(float time) => At(Scales, time);

    public Quaternion Rotation(float time)
    {
        if (Rotations.Length == 1)
            return Rotations[0];
        var at = Math.Clamp(time / Length, 0, 1) * (Rotations.Length - 1);
        var from = Math.Min((int)at, Rotations.Length - 2);
        // Neighbouring poses are close, so the straight way is as good as the round one.
        return Quaternion.Lerp(Rotations[from], Rotations[from + 1], at - from);
    }

    private Vector3 At(Vector3[] values, float time)
    {
        if (values.Length == 1)
            return values[0];
        var at = Math.Clamp(time / Length, 0, 1) * (values.Length - 1);
        var from = Math.Min((int)at, values.Length - 2);
        return Vector3.Lerp(values[from], values[from + 1], at - from);
    }
}
