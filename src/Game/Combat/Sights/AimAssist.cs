using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Keeps the view on an enemy under the player's crosshair. It sits on the camera; <see cref="AutoFireWeapon"/> names the enemy.</summary>
public sealed class AimAssist : StateBehavior
{
    /// <summary>Metres above the feet: where it draws the view to.</summary>
    public float targetHeight = 1.2f;

    /// <summary>How fast the view follows, a second. The player can still turn away.</summary>
    public float strength = 4;

    /// <summary>The enemy to follow; null for none.</summary>
    [NotAuthored] public SceneObject? Target;

    protected override void PoolUpdate()
    {
        if (!Target.Exists() || Get<CameraController>() is not { Character: { } character } camera || character.Get<CharacterLocomotion>() is not { IsDead: false } own)
            return;
        var way = Target.Transform.Position + new Vector3(0, targetHeight, 0) - camera.LookPosition;
        if (way.LengthSquared() < 0.25f)
            return;
        var share = 1 - MathF.Exp(-strength * Time.Delta);
        var yaw = float.RadiansToDegrees(MathF.Atan2(-way.X, -way.Z));
        own.Yaw += MathF.IEEERemainder(yaw - own.Yaw, 360) * share;
        camera.Pitch += (float.RadiansToDegrees(MathF.Asin(way.Y / way.Length())) - camera.Pitch) * share;
    }
}
