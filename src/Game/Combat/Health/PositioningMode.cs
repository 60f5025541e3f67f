namespace Sixfold.Game.Combat;

/// <summary>Where a character comes back.</summary>
public enum PositioningMode
{
    /// <summary>Where the character died.</summary>
    None = 0,

    /// <summary>Where its first life began.</summary>
    StartLocation = 1,

    /// <summary>At a free <see cref="Core.SpawnPoint"/> of the character's group.</summary>
    SpawnPoint = 2,
}
