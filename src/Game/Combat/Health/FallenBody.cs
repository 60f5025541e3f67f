using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Says when the body that this client shows of a character falls and rises. News from the client that controls the character comes late. So
/// the body falls at the last hit, before the death is declared, and rises only once its movement has arrived where the next life begins.
/// </summary>
public sealed class FallenBody : DIPhotonPoolableBehaviour
{
    /// <summary>Seconds that the news of the death may take. If none comes, the character still lives, and the body rises.</summary>
    private const float LongestDoubt = 1;

    /// <summary>
    /// Seconds that the movement may arrive after the news of the next life. It shows no jump when the character comes back in the same
    /// place, so the wait has to end.
    /// </summary>
    private const float LongestReturn = 0.5f;

    private NetworkMovement? movement;
    private Phase phase;
    private float phaseEnd;

    /// <summary>How many jumps the character's movement had made when the body fell.</summary>
    private int jumps;

    private enum Phase
    {
        Standing,

        /// <summary>By this client's count the character has no health left, but its death hasn't been declared.</summary>
        Doubted,
        Dead,

        /// <summary>The character lives again, but its movement hasn't arrived at the new place.</summary>
        Returning,
    }

    public bool IsLying => phase != Phase.Standing;

    public override void PoolDispose()
    {
        phase = Phase.Standing;
        movement?.IsDetached = false;
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        movement = Get<NetworkMovement>();
        Hear(Owner, CharacterEvents.LastHit, OnLastHit);
        Hear(Owner, CharacterEvents.Death, OnDeath);
        Hear(Owner, CharacterEvents.Respawn, OnRespawn);
    }

    protected override void PoolUpdate()
    {
        if (phase == Phase.Doubted && (Time.Now >= phaseEnd || Get<Health>() is { } health && health.IsAlive()))
            Rise();
        if (phase != Phase.Returning || (Time.Now < phaseEnd && !HasArrived))
            return;
        Rise();
        Get<Respawner>()?.PlaySound();
    }

    /// <summary>The character's movement has reached the place of its next life. On the controlling client it is always there.</summary>
    private bool HasArrived => IsControlledHere || movement is null || movement.Jumps != jumps;

    private void OnLastHit(SceneObject? attacker)
    {
        if (IsControlledHere || IsLying)
            return;
        Fall(Phase.Doubted, Vector3.Zero, attacker);
        phaseEnd = Time.Now + LongestDoubt;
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
