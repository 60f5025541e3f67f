namespace Sixfold.Game.Combat;

/// <summary>A task that runs those written inside it.</summary>
public abstract class TreeGroup : TreeTask
{
    internal List<TreeTask> Tasks { get; } = [];

    /// <summary>The least and the most tasks that may stand inside.</summary>
    internal virtual (int Least, int Most) Room => (1, int.MaxValue);

    protected override void OnEnd()
    {
        foreach (var task in Tasks)
            task.Stop();
    }
}
