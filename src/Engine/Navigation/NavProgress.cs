using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Notices when a walker doesn't get on, and what to try then: first a new way, then a few steps aside.</summary>
internal sealed class NavProgress
{
    private const float Patience = 1, Detour = 0.5f, Squeeze = 3;

    private float best = float.PositiveInfinity;
    private float idle;
    private float detour;
    private float squeeze;
    private int tries;

    /// <summary>-1 once the agent has turned back on this detour.</summary>
    private int side = 1;

    /// <summary>The agent hasn't got on for a while, so it squeezes past others in the way.</summary>
    public bool IsStuck => squeeze > 0;

    public enum Advice
    {
        GoOn,
        LookAgain,
        StepAside,
    }

    /// <summary>The agent is there. It makes room for others again.</summary>
    public void Restart() => (best, idle, detour, tries, squeeze) = (float.PositiveInfinity, 0, 0, 0, 0);

    /// <summary>The end has moved. That alone is no progress for an agent that follows a target and is stuck.</summary>
    public void ChangeEnd() => best = float.PositiveInfinity;

    /// <summary>A target that walks away doesn't hold up whoever follows it, and one that comes nearer doesn't help on.</summary>
    /// <param name="farther">Metres by which the way has grown since the last check, but for the agent's own steps.</param>
    public void MoveEnd(float farther) => best += farther;

    public Advice Check(float left, float speed, float seconds)
    {
        squeeze -= seconds;
        if (detour > 0)
        {
            detour -= seconds;
            if (detour > 0)
                return Advice.StepAside;
            best = left;
            return Advice.LookAgain;
        }
        if (float.IsPositiveInfinity(best))
        {
            // A new way is no progress yet.
            best = left;
            return Advice.GoOn;
        }
        if (left < best - 0.25f * Math.Min(speed, 1))
        {
            (best, idle, tries) = (left, 0, 0);
            return Advice.GoOn;
        }
        idle += seconds;
        if (idle < Patience)
            return Advice.GoOn;
        idle = 0;
        tries++;
        squeeze = Squeeze;
        if (tries > 1)
            (detour, side) = (Detour * Math.Min(tries, 4), 1);
        // The new way may be longer than the old one was.
        best = float.PositiveInfinity;
        return Advice.LookAgain;
    }

    /// <summary>Another side with every try.</summary>
    public Vector3 Aside(Vector3 ahead)
    {
        var angle = (tries % 2 == 0 ? 1 : -1) * (1.2f + 0.5f * (tries % 4));
        var way = Vector3.Transform(ahead with { Y = 0 }, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle));
        return way.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(way) * side;
    }

    /// <summary>There is no room on this side. The agent keeps to the other one: going to and fro before a wall would look like trembling.</summary>
    public void TurnBack() => side = -side;
}
