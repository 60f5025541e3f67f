using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Goes after the target, wherever it is, until it is in reach or dead.</summary>
public sealed class Chase : TreeTask
{
    /// <summary>Metres up or down from which on the target stands on something that no way leads onto.</summary>
    private const float Ledge = 0.5f;

    /// <summary>Places around such a target that are tried, and the metres of the reach that are left for where the way ends.</summary>
    private const int Directions = 12;
    private const float Margin = 0.2f;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Metres.</summary>
    public SharedVariable<float> reach = new(1.4f);

    /// <summary>Metres a second. Each zombie of a crowd draws its own between the two.</summary>
    public SharedVariable<float> minSpeed = new(2);

    public SharedVariable<float> maxSpeed = new(3);

    private NavAgent? agent;
    private float speed;
    private Vector3 perch, foot;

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
        var isPerched = MathF.Abs(place.Y - Transform.Position.Y) > Ledge;
        var isThere = Transform.CanTouch(health.Transform, reach.Value);
        agent.Destination = isPerched ? FindFoot(health.Transform) : place;
        // The way to a target on a crate ends beside the crate: every step counts until the hands get there, and none after that, or a crowd
        // would squeeze into one place.
        agent.stoppingDistance = isPerched && !isThere ? 0.1f : reach.Value * 0.8f;
        if (!isThere)
            return TreeStatus.Running;
        // A target that walks around the zombie must stay in front of it.
        Transform.TurnTowards(place, 6, Delta);
        return TreeStatus.Success;
    }

    /// <summary>
    /// Ground from which the hands get at who stands on something: what is nearest to him may lie behind a wall. A crowd comes from all sides.
    /// </summary>
    private Vector3 FindFoot(Transform target)
    {
        var (from, place) = (Transform.Position, target.Position);
        if (Vector3.DistanceSquared(place, perch) < 0.04f)
            return foot;
        (perch, foot) = (place, place);
        var least = float.PositiveInfinity;
        for (var i = 0; i < Directions; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Directions);
            var beside = place + new Vector3(sin * reach.Value * 0.8f, -1, cos * reach.Value * 0.8f);
            if (!Navigation.Nearest(beside, 1.5f, out var ground) || !Touch.CanTouch(ground, target, reach.Value - Margin) || !Navigation.IsReachable(from, ground))
                continue;
            var effort = Vector3.Distance(from, ground) + URandom.gameplay.Range(0, 3f);
            if (effort < least)
                (least, foot) = (effort, ground);
        }
        return foot;
    }
}
