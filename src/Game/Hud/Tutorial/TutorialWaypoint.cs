using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>
/// A place to walk to. It reports the player as long as its trigger is touched, so that a player who is there already needn't leave and
/// come back.
/// </summary>
public sealed class TutorialWaypoint : DIBehaviour, ITriggerListener
{
    [Authored] private int number = 0;

    /// <summary>Its marker.</summary>
    public SceneObject? targetObject;

    public event Action<int>? OnGetWaypoint;

    public int Number => number;

    public void Init() => targetObject?.SetActive(false);

    public void SetCurrent() => targetObject?.SetActive(true);

    public void DisableTarget() => targetObject?.SetActive(false);

    void ITriggerListener.OnTriggerEnter(Collider other) => Report(other);

    void ITriggerListener.OnTriggerStay(Collider other) => Report(other);

    private void Report(Collider other)
    {
        if (other.Transform.Parent?.Owner.Tag == "Player")
            OnGetWaypoint?.Invoke(number);
    }
}
