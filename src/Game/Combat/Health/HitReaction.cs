using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Makes the body that other players see jerk away from what hits it.</summary>
public sealed class HitReaction : DIPhotonPoolableBehaviour
{
    /// <summary>Degrees that a hit of 50 turns the chest by.</summary>
    public float strength = 16;

    /// <summary>How fast the body comes back, a second.</summary>
    public float recovery = 9;

    private Vector3 axis = Vector3.UnitX;
    private float lean;

    public override void PoolDispose()
    {
        lean = 0;
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Hear(Owner, CharacterEvents.Damage, OnDamage);
    }

    /// <summary>Runs late in the frame, after the animation has set the pose.</summary>
    protected override void OnLateFrame()
    {
        if (lean < 0.1f)
            return;
        lean *= MathF.Exp(-recovery * Time.Delta);
        if (Get<AnimatorMonitor>()?.body is { } body && body.Exists() && body.Bone("Chest") is { } chest)
            chest.Rotation = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(lean)) * chest.Rotation;
    }

    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        var from = attacker.Exists() && attacker != Owner ? Transform.Position - attacker.Transform.Position : -Transform.Forward;
        if (from.LengthSquared() < 1e-4f)
            return;
        axis = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, from) + new Vector3(1e-4f, 0, 0));
        // Even a hit that only the shield took moves the body a little.
        lean = Math.Min(24, lean + strength * Math.Clamp(amount / 50, 0.35f, 1.2f));
    }
}
