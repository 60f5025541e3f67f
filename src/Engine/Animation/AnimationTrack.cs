using System.Numerics;

namespace Sixfold.Engine;

/// <summary>One part's place through a clip. A list has one entry where nothing moves, none where the clip says nothing.</summary>
internal sealed class AnimationTrack
{
    public required string Part { get; init; }

    public required Vector3[] Positions { get; init; }

    public required Quaternion[] Rotations { get; init; }

    public required Vector3[] Scales { get; init; }

    /// <summary>0 is the clip's begin, 1 its end.</summary>
    public Vector3 Position(float share) => At(Positions, share);

    public Vector3 Scale(float share) => At(Scales, share);

    public Quaternion Rotation(float share)
    {
        if (Rotations.Length == 1)
            return Rotations[0];
        var at = share * (Rotations.Length - 1);
        var from = Math.Min((int)at, Rotations.Length - 2);
        // Neighbouring poses are close, so the straight way is as good as the round one.
        return Quaternion.Lerp(Rotations[from], Rotations[from + 1], at - from);
    }

    private static Vector3 At(Vector3[] values, float share)
    {
        if (values.Length == 1)
            return values[0];
        var at = share * (values.Length - 1);
        var from = Math.Min((int)at, values.Length - 2);
        return Vector3.Lerp(values[from], values[from + 1], at - from);
    }
}
