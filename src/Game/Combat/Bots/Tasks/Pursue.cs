using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Goes after the target until an enemy is seen, which is a success, or until the target is dead or out of reach.</summary>
public sealed class Pursue : NavMeshMovement
{
    /// <summary>Degrees to each side.</summary>
    public float fieldOfViewAngle = 60;

    /// <summary>Metres.</summary>
    public SharedVariable<float> LookRange = new(40);

    public SharedVariable<SceneObject?> target = new();

    /// <summary>Where to go first when there is no target.</summary>
    public SharedVariable<Vector3> targetPosition = new();

    private Vector3 TargetPosition => target.Value.Exists() ? target.Value.Transform.Position : targetPosition.Value;

    protected override void OnStart()
    {
        base.OnStart();
        SetDestination(TargetPosition);
    }

    protected override TreeStatus OnUpdate()
    {
        if (!target.Value.Exists())
            return TreeStatus.Failure;
        if (CheckPlayers(target, fieldOfViewAngle, LookRange.Value))
            return TreeStatus.Success;
        if (FindHealth(target.Value) is not { } health || !health.IsAlive() || !SamplePosition(TargetPosition))
            return TreeStatus.Failure;
        SetDestination(TargetPosition);
        return TreeStatus.Running;
    }

    protected internal override void OnReset() => (target.Value, targetPosition.Value) = (null, Vector3.Zero);

    private static Health? FindHealth(SceneObject target)
    {
        var root = target.Transform.Root.Owner;
        if (root.Get<Health>() is { } health)
            return health;
        Log.Error($"Health target is NULL {root.Name}");
        return target.GetInParents<Health>();
    }
}
