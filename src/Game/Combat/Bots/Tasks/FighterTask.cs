using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A task of a character who fights.</summary>
public abstract class FighterTask : TreeTask
{
    private readonly BotSight sight = new();
    private IFighter? fighter;

    protected IFighter Fighter => fighter ?? throw new InvalidOperationException($"{Owner.Name} can't fight by a tree: nothing on it knows its enemies.");

    protected Health? Health { get; private set; }

    protected CharacterLocomotion? Locomotion { get; private set; }

    protected NavAgent? Agent { get; private set; }

    protected bool IsDead => Health.Exists() && !Health.IsAlive();

    protected internal override void OnAwake()
    {
        fighter = Owner.Get<IFighter>();
        (Health, Locomotion, Agent) = (Owner.Get<Health>(), Owner.Get<CharacterLocomotion>(), Owner.Get<NavAgent>());
    }

    /// <summary>Makes the first enemy that is seen the target. Without one the target stays as it was.</summary>
    protected bool CheckPlayers(SharedVariable<SceneObject?> target, float fieldOfViewAngle, float lookRange)
    {
        if (sight.FindEnemy(Owner, Fighter.EnemyList, fieldOfViewAngle, lookRange) is not { } enemy)
            return false;
        target.Value = BotSight.AimPart(enemy);
        return true;
    }

    /// <summary>Sends the agent off, who then turns the body to where it goes.</summary>
    protected void WalkTo(Vector3 place, float speed, float angularSpeed)
    {
        if (Agent is null)
            return;
        (Agent.speed, Agent.angularSpeed, Agent.updatesRotation) = (speed, angularSpeed, true);
        (Agent.Destination, Agent.IsStopped) = (place, false);
    }

    /// <summary>Stops stepping aside, which the character would otherwise go on doing after the fight.</summary>
    protected void StopStrafing()
    {
        if (Locomotion is not null)
            Locomotion.InputVector = Vector2.Zero;
    }
}
