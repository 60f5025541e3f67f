using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Says when the body that this client shows of a character falls and rises. What another client tells of his death and of his movement
/// comes late: he falls with his last hit, without waiting for the word of whoever controls him, and rises where his next life begins.
/// </summary>
public sealed class FallenBody : DIPhotonPoolableBehaviour
{
    /// <summary>Seconds that the word of his death may take. Without it he lives.</summary>
    private const float LongestDoubt = 1;

    /// <summary>Seconds by which his movement may be behind his return. Where he returns to the very same place, it shows no jump.</summary>
    private const float LongestReturn = 0.5f;

    private NetworkMovement? movement;
    private Phase phase;
    private float phaseEnd;

    /// <summary>Of his movement, as he fell.</summary>
    private int jumps;

    private enum Phase
    {
        Standing,

        /// <summary>This client counts no health for him, but nobody has declared his death.</summary>
        Doubted,
        Dead,

        /// <summary>He lives already, but isn't seen yet in the place where he does.</summary>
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

    /// <summary>On the client that controls him he is where he is.</summary>
    private bool HasArrived => IsControlledHere || movement is null || movement.Jumps != jumps;

    private void OnLastHit(SceneObject? attacker)
    {
        if (IsControlledHere || IsLying)
            return;
        Fall(Phase.Doubted, Vector3.Zero, attacker);
        phaseEnd = Time.Now + LongestDoubt;
        // What he still does until he hears of the hit is not to be seen.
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
