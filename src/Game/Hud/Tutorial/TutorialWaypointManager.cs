using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Shows one waypoint at a time.</summary>
public sealed class TutorialWaypointManager : Component
{
    public List<TutorialWaypoint> waypoints = [];

    private TutorialWaypoint? current;

    public event Action<int>? OnGetWaypoint;

    public void Init()
    {
        foreach (var waypoint in waypoints)
        {
            waypoint.Init();
            waypoint.OnGetWaypoint += number => OnGetWaypoint?.Invoke(number);
        }
    }

    /// <returns>Null when the level has no such waypoint; none is current then.</returns>
    public TutorialWaypoint? SetCurrentWaypoint(int number)
    {
        current?.DisableTarget();
        current = waypoints.Find(waypoint => waypoint.Number == number);
        current?.SetCurrent();
        if (current is not null)
            UISoundType.TutorialBattleWaypoint.Play();
        return current;
    }
}
