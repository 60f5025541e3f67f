using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Brings a level in and the player back.</summary>
public interface ILevelLoaderService : IService
{
    /// <summary>Scene index of the level being loaded or loaded last; the lobby is 1.</summary>
    int LevelForLoad { get; }

    /// <param name="level">Scene index.</param>
    /// <param name="forceLoad">Loads it even when it is the one that is there.</param>
    void LoadLevel(int level, bool forceLoad);
}
