namespace Sixfold.Game.Combat;

/// <summary>Runs its task for ever, at most once in each step.</summary>
public sealed class Repeat : TreeGroup
{
    /// <summary>Ends with success once the task fails.</summary>
    public bool untilFailure;

    internal override (int Least, int Most) Room => (1, 1);

    protected override TreeStatus OnUpdate() =>
        Tasks[0].Step() == TreeStatus.Failure && untilFailure ? TreeStatus.Success : TreeStatus.Running;
}
