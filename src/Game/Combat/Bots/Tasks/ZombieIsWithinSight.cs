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
        var eye = Transform.Position + BotSight.Eyes;
        var way = target.Position + BotSight.Eyes - eye;
        var distance = way.Length();
        if (distance >= LookRange.Value || distance < 1e-3f || Transform.AngleTo(way) >= fieldOfViewAngle)
            return false;
        var room = new RayHits();
        var hits = room.Take(16);
        var count = Physics.RayCastAll(eye, way, hits, LookRange.Value);
        for (var i = 0; i < count; i++)
            if (hits[i].Object.Transform.IsBelow(target))
                return true;
        return false;
    }
}
