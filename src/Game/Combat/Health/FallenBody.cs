using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Says when the body that this client shows of a character falls and rises. News from the client that controls the character comes late. So
/// the body falls at the last hit, before the death is declared, and rises only once its movement has arrived where the next life begins.
/// Whoever may have used a medkit in that moment stands until there is news: he would fall only to stand up again.
/// </summary>
public sealed class FallenBody : DIPhotonPoolableBehaviour
{
    /// <summary>Seconds that a body stands after the last hit, at most.</summary>
    private const float LongestHold = 0.5f;

    /// <summary>Seconds from a hit until a player can have chosen a medkit and used it.</summary>
    private const float QuickestMedkit = 0.4f;

    /// <summary>
    /// Seconds that the movement may arrive after the news of the next life. It shows no jump when the character comes back in the same
    /// place, so the wait has to end.
    /// </summary>
    private const float LongestReturn = 0.5f;

    private NetworkMovement? movement;
    private Phase phase;
    private double phaseEnd;

    /// <summary>When the character first lacked as much health as a medkit gives, before which few use one, and when it last got some back.</summary>
    private double? hurtAt, healedAt;

    private SceneObject? lastAttacker;

    /// <summary>How many jumps the character's movement had made when the body fell.</summary>
    private int jumps;

    private enum Phase
    {
        Standing,

        /// <summary>By this client's count the character has no health left, but it may have used a medkit before it heard of the last hit.</summary>
        Held,

        /// <summary>By this client's count the character has no health left, but its death hasn't been declared.</summary>
        Doubted,
        Dead,

        /// <summary>The character lives again, but its movement hasn't arrived at the new place.</summary>
        Returning,
    }

    public bool IsLying => phase > Phase.Held;

    public override void PoolDispose()
    {
        (phase, hurtAt, healedAt, lastAttacker) = (Phase.Standing, null, null, null);
        movement?.IsDetached = false;
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        movement = Get<NetworkMovement>();
        Hear(Owner, CharacterEvents.HealthDamage, OnHealthDamage);
        Hear(Owner, CharacterEvents.HealthHeal, _ => healedAt = Time.Now);
        Hear(Owner, CharacterEvents.LastHit, OnLastHit);
        Hear(Owner, CharacterEvents.Death, OnDeath);
        Hear(Owner, CharacterEvents.Respawn, OnRespawn);
    }

    protected override void PoolUpdate()
    {
        if (phase is Phase.Held or Phase.Doubted)
            SettleDoubt();
        if (phase != Phase.Returning || (Time.Now < phaseEnd && !HasArrived))
            return;
        Rise();
        Get<Respawner>()?.PlaySound();
    }

    /// <summary>The character's movement has reached the place of its next life. On the controlling client it is always there.</summary>
    private bool HasArrived => IsControlledHere || movement is null || movement.Jumps != jumps;

    /// <summary>Seconds from a hit until the character can answer it with a medkit. The way of the news counts for the next hit as well.</summary>
    private float Reaction => Get<AIShooterAgent>() is null ? QuickestMedkit : AIShooterAgent.QuickestMedkit;

    /// <summary>The character may have used a medkit that this client hasn't heard of, and live by it.</summary>
    private bool MayHaveHealed => Get<Health>() is { } health && Time.Now - hurtAt >= Reaction
        && Medkits.Any(kit => kit.consumableValue > health.Excess && !(Time.Now - healedAt < kit.consumableCooldown));

    private static IEnumerable<ConsumableRecord> Medkits => DBManager.consumableTable.GetRecordsByClass(ConsumableClass.MedKit);

    private void OnHealthDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (Get<Health>() is { } health && Medkits.Any(kit => health.HealthValue + amount - health.Excess > health.MaxHealthValue - kit.consumableValue))
            hurtAt = Time.Now;
    }

    private void OnLastHit(SceneObject? attacker)
    {
        if (IsControlledHere || phase != Phase.Standing)
            return;
        lastAttacker = attacker;
        if (MayHaveHealed)
            (phase, phaseEnd) = (Phase.Held, Time.Now + LongestHold);
        else
            FallInDoubt();
    }

    private void SettleDoubt()
    {
        var (isAlive, isOver) = (Get<Health>()?.IsAlive() is true, Time.Now >= phaseEnd);
        if (phase == Phase.Doubted && (isAlive || isOver))
            Rise();
        else if (phase == Phase.Held && isAlive)
            phase = Phase.Standing;
        else if (phase == Phase.Held && isOver)
            FallInDoubt();
    }

    private void FallInDoubt()
    {
        Fall(Phase.Doubted, Vector3.Zero, lastAttacker);
        phaseEnd = Time.Now + Health.LongestDoubt;
        // The controlling client may move the character a little longer, until it hears of the hit. Don't show that.
        movement?.IsDetached = true;
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (phase == Phase.Doubted)
            phase = Phase.Dead;
        else
            Fall(Phase.Dead, force, attacker);
    }

    private void OnRespawn()
    {
        (hurtAt, healedAt) = (null, null);
        if (!IsLying || HasArrived)
            Rise();
        else
            (phase, phaseEnd) = (Phase.Returning, Time.Now + LongestReturn);
    }

    private void Fall(Phase next, Vector3 force, SceneObject? attacker)
    {
        (phase, jumps) = (next, movement?.Jumps ?? 0);
        NamedEvents.Execute(Owner, CharacterEvents.Fall, force, attacker);
    }

    private void Rise()
    {
        phase = Phase.Standing;
        movement?.IsDetached = false;
        NamedEvents.Execute(Owner, CharacterEvents.Rise);
    }
}
