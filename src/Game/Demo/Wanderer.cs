using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Demo;

/// <summary>Walks from place to place, over stairs and roofs, as long as it is there.</summary>
public sealed class Wanderer : Component
{
    /// <summary>How far from the middle its places lie, in metres.</summary>
    public float range = 19;

    /// <summary>Heights at which it looks for places: the ground and the roofs.</summary>
    public List<float> levels = [0, 3, 6];

    /// <summary>Seconds at each place.</summary>
    public float rest = 1.5f;

    private NavAgent? agent;
    private Animator? animator;
    private Random chance = Random.Shared;
    private float resting;

    /// <summary>Places reached so far.</summary>
    public int Visits { get; private set; }

    protected override void OnCreate()
    {
        (agent, animator) = (Owner.Get<NavAgent>(), Owner.GetInChildren<Animator>());
        // Each goes his own way, and the same one every time.
        chance = new Random(Transform.SiblingIndex);
    }

    protected override void OnFrame()
    {
        if (agent is null)
            return;
        var velocity = agent.Velocity;
        animator?.SetFloat("Speed", new Vector2(velocity.X, velocity.Z).Length());
        if (agent.Destination is not null && (agent.IsPathPending || agent.RemainingDistance > 0.4f))
            return;
        if (agent.Destination is not null)
        {
            agent.Destination = null;
            resting = rest;
            Visits++;
        }
        resting -= Time.Delta;
        if (resting <= 0)
            agent.Destination = FindPlace();
    }

    /// <summary>Null when this try hit nothing; the next frame tries again.</summary>
    private Vector3? FindPlace()
    {
        var point = new Vector3((chance.NextSingle() * 2 - 1) * range, levels[chance.Next(levels.Count)], (chance.NextSingle() * 2 - 1) * range);
        return Navigation.Nearest(point, 1, out var place) && Navigation.IsReachable(Transform.Position, place) ? place : null;
    }
}
