using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Turns its object by the same angles in every frame, however long that takes.</summary>
public sealed class RotationPerFrame : Component
{
    /// <summary>Degrees about the object's own axes.</summary>
    public Vector3 rotPerFrame;

    protected override void OnFrame() => Transform.LocalRotation = Quaternion.Normalize(Transform.LocalRotation * Angles.ToRotation(rotPerFrame));
}
