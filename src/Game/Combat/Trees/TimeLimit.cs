namespace Sixfold.Game.Combat;

/// <summary>Runs its task and answers as it does, but fails when it takes too long.</summary>
public sealed class TimeLimit : TreeGroup
{
    public float seconds = 5;

    private float left;

    internal override (int Least, int Most) Room => (1, 1);

    protected override void OnStart() => left = seconds;

    protected override TreeStatus OnUpdate() => (left -= Delta) < 0 ? TreeStatus.Failure : Tasks[0].Step();
}
