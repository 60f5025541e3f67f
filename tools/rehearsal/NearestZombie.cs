using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Rehearsal;

/// <summary>Takes the nearest living zombie in sight for the target.</summary>
public sealed class NearestZombie : TreeTask
{
    public SharedVariable<SceneObject?> Target = new();

    protected override TreeStatus OnUpdate()
    {
        Target.Value = Owner.World.FindAll<ZombieController>().FindAll(zombie => zombie.Get<Health>()!.IsAlive() && Life.IsClear(Transform.Position, zombie.Transform.Position))
            .MinBy(zombie => Vector3.Distance(zombie.Transform.Position, Transform.Position))?.Owner.FindDeep("ChestBox");
        return Target.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }
}
