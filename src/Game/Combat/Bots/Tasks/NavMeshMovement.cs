using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A task that walks somewhere by the level's ground.</summary>
public abstract class NavMeshMovement : FighterTask
{
    /// <summary>Metres a second.</summary>
    public SharedVariable<float> speed = new(4);

    /// <summary>Degrees a second.</summary>
    public SharedVariable<float> angularSpeed = new(240);

    protected override void OnStart()
    {
        StopStrafing();
        if (Agent is not null)
            (Agent.speed, Agent.angularSpeed, Agent.updatesRotation, Agent.IsStopped) = (speed.Value, angularSpeed.Value, true, false);
    }

    protected void SetDestination(Vector3 place)
    {
        if (Agent is not null)
            Agent.Destination = place;
    }

    /// <summary>Whether there is ground near a place.</summary>
    protected static bool SamplePosition(Vector3 place) => Navigation.Nearest(place, 2, out _);
}
