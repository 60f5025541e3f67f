
namespace Sixfold.Game.Combat;

/// <summary>Where a character comes back.</summary>
public enum PositioningMode
{
    /// <summary>Where he lies.</summary>
    None = 0,

    /// <summary>Where he first stood.</summary>
    StartLocation = 1,

    /// <summary>At a free <see cref="Core.SpawnPoint"/> of his group.</summary>
    SpawnPoint = 2,
}
