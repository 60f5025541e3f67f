using Sixfold.Engine;

namespace Sixfold.Game.Match;

/// <summary>One player against waves of zombies.</summary>
public sealed class ZombieGameMode : BaseGameMode
{
    public int TotalWavesCount => 0;

    /// <summary>-1 before the first.</summary>
    public int CurrentWaveIndex => -1;

    /// <summary>To be called when somebody dies.</summary>
    public void KillReport(bool isHeadshot, SceneObject? killer, SceneObject target) { }

    protected override void OnGameEnd() { }
}
