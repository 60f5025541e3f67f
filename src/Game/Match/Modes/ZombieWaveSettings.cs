using Sixfold.Engine;

namespace Sixfold.Game.Match;

/// <summary>One wave of zombies. They come in at the spawn points whose group is the wave's number, from 1.</summary>
public sealed class ZombieWaveSettings
{
    /// <summary>Zombies to kill until the wave is over.</summary>
    public int TotalZombieCount;

    /// <summary>Most that are alive at once.</summary>
    public int ZombieAtSameTime;

    /// <summary>
    /// The objects below it are the places through which the player walks to the next wave, each turned the way the player is to look.
    /// </summary>
    public SceneObject? PathToNextWave;
}
