using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Goes after the target, wherever it is, until it is in reach or dead.</summary>
public sealed class Chase : TreeTask
{
    /// <summary>Metres up or down from which on the target stands on something that no way leads onto.</summary>
    private const float Ledge = 0.5f;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Metres.</summary>
    public SharedVariable<float> reach = new(1.4f);

    /// <summary>Metres a second. Each zombie of a crowd draws its own between the two.</summary>
    public SharedVariable<float> minSpeed = new(2);

    public SharedVariable<float> maxSpeed = new(3);

    private NavAgent? agent;
    private float speed;

    protected internal override void OnAwake()
    {
        agent = Owner.Get<NavAgent>();
        speed = URandom.gameplay.Range(minSpeed.Value, maxSpeed.Value);
    }

    protected override void OnStart() => agent?.speed = speed;

    protected override TreeStatus OnUpdate()
    {
        if (agent is null || !Target.Value.Exists() || Target.Value.Get<Health>() is not { } health || !health.IsAlive())
        {
            agent?.Destination = null;
            return TreeStatus.Failure;
        }
        var place = health.Transform.Position;
        agent.Destination = place;
        // The way to a target on a crate ends beside the crate: from there every step counts.
        agent.stoppingDistance = MathF.Abs(place.Y - Transform.Position.Y) > Ledge ? 0.1f : reach.Value * 0.8f;
        if (!Transform.CanTouch(health.Transform, reach.Value))
            return TreeStatus.Running;
        // A target that walks around the zombie must stay in front of it.
        Transform.TurnTowards(place, 6, Delta);
        return TreeStatus.Success;
    }
}
