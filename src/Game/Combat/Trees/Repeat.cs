namespace Sixfold.Game.Combat;

/// <summary>Runs its task for ever, at most once in each step.</summary>
public sealed class Repeat : TreeGroup
{
    internal override (int Least, int Most) Room => (1, 1);

    protected override TreeStatus OnUpdate()
    {
        Tasks[0].Step();
        return TreeStatus.Running;
    }
}
