using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Where a character without a camera looks: at its target if it has one, otherwise ahead with <see cref="Pitch"/>. For other clients'
/// players the pitch comes with their movement.
/// </summary>
public sealed class LocalLookSource : PoolableBehaviour, ILookSource
{
    /// <summary>Above the feet, in metres.</summary>
    public float eyeHeight = 1.62f;

    /// <summary>What it looks at; the body doesn't turn by itself.</summary>
    [NotAuthored] public SceneObject? Target;

    /// <summary>Metres in the world by which it misses its target.</summary>
    [NotAuthored] public Vector3 TargetOffset;

    private float pitch;

    public Vector3 LookPosition => Transform.Position + new Vector3(0, eyeHeight, 0);

    public float Pitch
    {
        get => Target.Exists() ? float.RadiansToDegrees(MathF.Asin(Math.Clamp(LookDirection(LookPosition).Y, -1, 1))) : pitch;
        set => pitch = value;
    }

    public Vector3 LookDirection(Vector3 from)
    {
        if (Target.Exists() && Target.Transform.Position + TargetOffset - from is var way && way.LengthSquared() > 1e-6f)
            return Vector3.Normalize(way);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(pitch));
        var ahead = Transform.Forward;
        return Vector3.Normalize(new Vector3(ahead.X * cos, sin, ahead.Z * cos));
    }

    public override void PoolStart()
    {
        base.PoolStart();
        NamedEvents.Execute(Owner, CharacterEvents.AttachLookSource, this);
    }

    public override void PoolDispose()
    {
        (Target, TargetOffset, pitch) = (null, Vector3.Zero, 0);
        base.PoolDispose();
    }
}
