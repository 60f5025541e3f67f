using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Walks to a place nearby and looks about. Succeeds when an enemy is seen or hits the bot, and makes it the target.</summary>
public sealed class Patrol : WalkTask
{
    private const int Tries = 24;

    /// <summary>How far up and down it looks for places, in metres.</summary>
    private const float Storey = 4;

    /// <summary>The shortest walk, as a share of the radius.</summary>
    private const float LeastWay = 0.5f;

    /// <summary>Metres about where it stands.</summary>
    public float wanderRadius = 10;

    /// <summary>Seconds until another place is due.</summary>
    public float wanderTimer = 4;

    private float timer;

    protected override void OnStart()
    {
        base.OnStart();
        timer = 0;
        if (!IsDead)
            WalkTo(RandomNavSphere(Transform.Position, wanderRadius, 1), speed.Value, TurnSpeed);
    }

    protected override TreeStatus OnUpdate()
    {
        if (IsDead || (timer += Delta) >= wanderTimer)
            return TreeStatus.Failure;
        if (CheckPlayers(Target, fieldOfViewAngle, LookRange.Value))
        {
            if (Agent is not null)
                Agent.angularSpeed = 0;
            return TreeStatus.Success;
        }
        if (!IsAttacked)
            return TreeStatus.Running;
        Target.Value = BotSight.AimPart(Attacker!);
        return TreeStatus.Success;
    }

    /// <summary>A place that can be walked to, a good way off if there is one; the origin when none is found.</summary>
    private static Vector3 RandomNavSphere(Vector3 origin, float distance, int areas)
    {
        var (best, beyond) = (origin, origin);
        for (var i = 0; i < Tries; i++)
        {
            // Points far from any ground are skipped: from outside the level they would all lead to its border.
            var point = origin + URandom.gameplay.insideUnitSphere * new Vector3(distance, Storey, distance);
            if (!Navigation.Nearest(point, Storey / 2, out var place, areas))
                continue;
            if (!Navigation.IsReachable(origin, place))
                beyond = place;
            else if (Vector3.Distance(place, origin) > Vector3.Distance(best, origin))
                best = place;
            if (Vector3.Distance(best, origin) > distance * LeastWay)
                return best;
        }
        // On top of a crate no other place can be reached by walking. Then a place beyond makes the agent step down.
        return Vector3.Distance(best, origin) > 1 ? best : beyond;
    }
}
