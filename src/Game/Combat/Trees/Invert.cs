namespace Sixfold.Game.Combat;

/// <summary>Succeeds where its task fails, and the other way round.</summary>
public sealed class Invert : TreeGroup
{
    internal override (int Least, int Most) Room => (1, 1);

    protected override TreeStatus OnUpdate() => Tasks[0].Step() switch
    {
        TreeStatus.Success => TreeStatus.Failure,
        TreeStatus.Failure => TreeStatus.Success,
        var running => running,
    };
}
