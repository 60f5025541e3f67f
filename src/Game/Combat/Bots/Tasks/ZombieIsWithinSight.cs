using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Succeeds while the target lives, is near and in front of the zombie. Walls don't hide it.</summary>
public sealed class ZombieIsWithinSight : TreeTask
{
    /// <summary>Degrees to each side.</summary>
    public float fieldOfViewAngle = 60;

    /// <summary>Metres.</summary>
    public SharedVariable<float> LookRange = new(2);

    public SharedVariable<SceneObject?> Target = new();

    protected override TreeStatus OnUpdate() =>
        Target.Value.Exists() && Target.Value.Get<Health>() is { } health && health.IsAlive() && Sees(health.Transform) ? TreeStatus.Success : TreeStatus.Failure;

    private bool Sees(Transform target)
    {
        var way = target.Position - Transform.Position;
        var distance = way.Length();
        return distance >= 1e-3f && distance < LookRange.Value && Transform.AngleTo(way) < fieldOfViewAngle;
    }
}
