using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Where one part stands, seen from its parent.</summary>
internal struct PartPose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public Vector3 Scale = scale;

    /// <summary>Turned further, in its parent's axes, by what another pose differs from the authored one.</summary>
    public readonly PartPose Add(in PartPose other, in PartPose rest, float factor) =>
        this with { Rotation = Quaternion.Slerp(Quaternion.Identity, other.Rotation * Quaternion.Conjugate(rest.Rotation), factor) * Rotation };

    public static PartPose Blend(in PartPose from, in PartPose to, float factor) => factor >= 1 ? to : factor <= 0 ? from : new PartPose(
        Vector3.Lerp(from.Position, to.Position, factor), Quaternion.Slerp(from.Rotation, to.Rotation, factor), Vector3.Lerp(from.Scale, to.Scale, factor));
}
