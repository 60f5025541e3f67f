using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Does nothing for a while that is drawn anew each time.</summary>
public sealed class Delay : TreeTask
{
    /// <summary>Seconds.</summary>
    public SharedVariable<float> min = new();

    /// <summary>Seconds; less than <see cref="min"/> means exactly that.</summary>
    public SharedVariable<float> max = new();

    private float left;

    protected override void OnStart() => left = max.Value > min.Value ? URandom.gameplay.Range(min.Value, max.Value) : min.Value;

    protected override TreeStatus OnUpdate() => (left -= Delta) > 0 ? TreeStatus.Running : TreeStatus.Success;
}
