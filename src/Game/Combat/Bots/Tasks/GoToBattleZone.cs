using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Goes where the fight is: to one of the level's objects tagged "BattleZone", once in each life. Always ends in failure, so that the tree
/// goes on with its next task.
/// </summary>
public sealed class GoToBattleZone : WalkTask
{
    /// <summary>Null until one is chosen.</summary>
    public SharedVariable<SceneObject?> TargetBattleZone = new();

    /// <summary>Metres from the zone's middle at which it is reached.</summary>
    public float ArrivedDistance = 2;

    protected override void OnStart()
    {
        base.OnStart();
        if (IsDead || Fighter.InBattleZone || Agent is null)
            return;
        if (!TargetBattleZone.Value.Exists())
        {
            var zones = Owner.World.FindAllByTag("BattleZone");
            if (zones.Count == 0)
            {
                Fighter.InBattleZone = true;
                return;
            }
            TargetBattleZone.Value = zones[URandom.gameplay.Range(0, zones.Count)];
        }
        WalkTo(TargetBattleZone.Value!.Transform.Position, speed.Value, TurnSpeed);
    }

    protected override TreeStatus OnUpdate()
    {
        if (Fighter.InBattleZone || IsDead)
            return TreeStatus.Failure;
        var isOver = Agent is null || (!Agent.IsPathPending && Agent.RemainingDistance <= ArrivedDistance)
            || CheckPlayers(Target, fieldOfViewAngle, LookRange.Value) || IsAttacked;
        if (!isOver)
            return TreeStatus.Running;
        Fighter.InBattleZone = true;
        return TreeStatus.Failure;
    }

    /// <summary>Choose another zone in the next life.</summary>
    protected override void OnDied()
    {
        TargetBattleZone.Value = null;
        Fighter.InBattleZone = false;
    }
}
