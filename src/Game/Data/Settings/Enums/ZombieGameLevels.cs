namespace Sixfold.Game.Data;

/// <summary>Scene ids of the zombie levels.</summary>
public enum ZombieGameLevels
{
    Zombie = 8,
}
