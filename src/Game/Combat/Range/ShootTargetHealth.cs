/*
 * Lowers and refills the health attribute directly; Die is empty, so reaching zero only stops
 * further loss, and listeners to OnDamageEvent decide what a hit does.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>The health of a thing to shoot at: on this client alone, and it never dies by itself.</summary>
public sealed class ShootTargetHealth : Health
{
    public override void Damage(float amount, float headDamageMultiplier, Vector3 positionDamage, Vector3 direction, float forceMagnitude, int frames,
        float radius, int idWeaponUpgrade, SceneObject? attacker, Collider? hitCollider)
    {
        if (amount > 0 && HealthAttribute is { Left: > 0 } health)
        {
            // Takes no more than is left: a hit of 30 on 20 removes 20, while DealDamage below
            // still reports 30.
            health.Value -= Math.Min(amount, health.Left);
            if (attacker.Exists())
                NamedEvents.Execute(attacker, CharacterEvents.DealDamage, amount, false, false, Owner);
        }
        // Comes after the subtraction, so listeners read the lowered health; hits on an empty
        // target are announced too.
        OnDamageEvent.Invoke(amount, positionDamage, direction, attacker);
        TakeDamageAudioClipSet.Play(Owner);
    }

    public override void Heal(float amount)
    {
        if (HealthAttribute is { } health)
            health.Value = Math.Min(health.MaxValue, health.Value + amount);
    }

    public override void Die(Vector3 position, Vector3 force, int idWeaponUpgrade, SceneObject? attacker, bool isHeadShot) { }
}
