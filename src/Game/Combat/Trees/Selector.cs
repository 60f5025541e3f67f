/*
 * Remembers the task it has reached, so a running one is resumed in the next step without trying
 * the earlier ones again.
 */
namespace Sixfold.Game.Combat;

/// <summary>One task after the other, until one succeeds.</summary>
public sealed class Selector : TreeGroup
{
    private int current;

    protected override void OnStart() => current = 0;

    protected override TreeStatus OnUpdate()
    {
        while (current < Tasks.Count)
        {
            var status = Tasks[current].Step();
            if (status != TreeStatus.Failure)
                return status;
            current++;
        }
        // Reached as well when there are no tasks.
        return TreeStatus.Failure;
    }
}
