using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A dummy that spins away from a blow and never breaks.</summary>
public sealed class MeleeTargetBehaviour : Component
{
    private RigidBody? body;

    protected override void OnCreate() => body = Get<RigidBody>();

    /// <summary>Bound to <see cref="Health.OnDamageEvent"/>.</summary>
    public void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker) =>
        body?.AddTorque(new Vector3(0, -MathF.Sign(force.X) * amount, 0), Push.Acceleration);
}
