using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>The targets of the lessons, by number.</summary>
public sealed class TutorialTargetsManager : Component
{
    public List<TutorialTarget> targets = [];

    public event Action<int>? OnTargetDestroyed;

    public void Init()
    {
        foreach (var target in targets)
        {
            target.Owner.SetActive(true);
            target.OnTargetDestroyed += number => OnTargetDestroyed?.Invoke(number);
        }
    }

    /// <returns>Null when the level has no such target.</returns>
    public TutorialTarget? ActivateTarget(int number)
    {
        var target = targets.Find(target => target.Number == number);
        target?.ActivateTarget();
        return target;
    }
}
