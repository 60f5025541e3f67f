using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Goes after the target, wherever it is, until it is in reach or dead.</summary>
public sealed class Chase : TreeTask
{
    /// <summary>Metres up or down from which on the target isn't simply ahead: nobody climbs higher.</summary>
    private const float Ledge = 0.4f;

    /// <summary>Metres that the hands stretch towards who stands on something, and how near the zombie comes to where it can do that.</summary>
    private const float Stretch = 0.15f, Nearness = 0.05f;

    /// <summary>Places around such a target that are tried, and the metres that a zombie goes for its own side of it.</summary>
    private const int Directions = 12;
    private const float Detour = 3;

    /// <summary>Seconds until it asks again whether its place is still right.</summary>
    private const float Patience = 0.4f;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Metres.</summary>
    public SharedVariable<float> reach = new(1.4f);

    /// <summary>Metres a second. Each zombie of a crowd draws its own between the two.</summary>
    public SharedVariable<float> minSpeed = new(2);

    public SharedVariable<float> maxSpeed = new(3);

    private NavAgent? agent;
    private float speed;

    /// <summary>From where it would rather strike at who stands on something: a crowd comes from all sides.</summary>
    private Vector3 side;

    private Vector3 place;
    private double nextLook;

    protected internal override void OnAwake()
    {
        agent = Owner.Get<NavAgent>();
        speed = URandom.gameplay.Range(minSpeed.Value, maxSpeed.Value);
        side = DirectionAt(URandom.gameplay.Range(0, MathF.Tau));
    }

    protected override void OnStart() => agent?.speed = speed;

    protected override TreeStatus OnUpdate()
    {
        if (agent is null || !Target.Value.Exists() || Target.Value.Get<Health>() is not { } health || !health.IsAlive())
        {
            agent?.Destination = null;
            return TreeStatus.Failure;
        }
        var target = health.Transform;
        var isLevel = IsLevel(target.Position) || IsLevel(target.FindFooting());
        var isThere = Transform.CanTouch(target, isLevel ? reach.Value : reach.Value + Stretch);
        agent.Destination = isLevel ? target.Position : FindPlace(target);
        // Up to who stands on something every step counts until the hands get there, and none after that, or a crowd would squeeze into one place.
        agent.stoppingDistance = isLevel || isThere ? reach.Value * 0.8f : Nearness;
        if (!isThere)
            return TreeStatus.Running;
        // A target that walks around the zombie must stay in front of it.
        Transform.TurnTowards(target.Position, 6, Delta);
        return TreeStatus.Success;
    }

    private static Vector3 DirectionAt(float angle) => new(MathF.Sin(angle), 0, MathF.Cos(angle));

    private bool IsLevel(Vector3 other) => MathF.Abs(other.Y - Transform.Position.Y) <= Ledge;

    /// <summary>
    /// Where to go for a target that is higher or lower: to it, where a way leads there, otherwise onto ground from which the hands get at it.
    /// What is nearest to it may lie behind a wall.
    /// </summary>
    private Vector3 FindPlace(Transform target)
    {
        if (Time.Until(nextLook) > 0)
            return place;
        nextLook = Time.Now + Patience;
        var (from, footing) = (Transform.Position, target.FindFooting());
        if (Navigation.Nearest(footing, Ledge, out var ground) && Navigation.IsReachable(from, ground))
            return place = footing;
        if (Touch.CanTouch(place, target, reach.Value + Stretch - Nearness) && Navigation.IsReachable(from, place))
            return place;
        place = footing;
        var least = float.PositiveInfinity;
        for (var i = 0; i < Directions; i++)
        {
            var way = DirectionAt(i * MathF.Tau / Directions);
            var beside = footing + way * reach.Value * 0.8f - Vector3.UnitY;
            if (!Navigation.Nearest(beside, 1.5f, out ground) || !Touch.CanTouch(ground, target, reach.Value + Stretch - Nearness) || !Navigation.IsReachable(from, ground))
                continue;
            var effort = Vector3.Distance(from, ground) - Vector3.Dot(way, side) * Detour / 2;
            if (effort < least)
                (least, place) = (effort, ground);
        }
        return place;
    }
}
