using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Where a character looks that no camera looks out of: at its target, else ahead with <see cref="Pitch"/>, which for other clients'
/// players comes with their movement.
/// </summary>
public sealed class LocalLookSource : PoolableBehaviour, ILookSource
{
    /// <summary>Above the feet, in metres.</summary>
    public float eyeHeight = 1.62f;

    /// <summary>What it looks at; the body doesn't turn by itself.</summary>
    [NotAuthored] public SceneObject? Target;

    private float pitch;

    public Vector3 LookPosition => Transform.Position + new Vector3(0, eyeHeight, 0);

    public float Pitch
    {
        get => Target.Exists() ? float.RadiansToDegrees(MathF.Asin(Math.Clamp(LookDirection(LookPosition).Y, -1, 1))) : pitch;
        set => pitch = value;
    }

    public Vector3 LookDirection(Vector3 from)
    {
        if (Target.Exists() && Vector3.DistanceSquared(Target.Transform.Position, from) > 1e-6f)
            return Vector3.Normalize(Target.Transform.Position - from);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(pitch));
        var ahead = Transform.Forward;
        return Vector3.Normalize(new Vector3(ahead.X * cos, sin, ahead.Z * cos));
    }

    public override void PoolStart()
    {
        base.PoolStart();
        NamedEvents.Execute<ILookSource?>(Owner, CharacterEvents.AttachLookSource, this);
    }

    public override void PoolDispose()
    {
        (Target, pitch) = (null, 0);
        base.PoolDispose();
    }
}
