using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Loads a level, and the lobby again after it.</summary>
public interface ILevelLoaderService : IService
{
    /// <summary>Scene index of the level being loaded or loaded last; the lobby is 1.</summary>
    int LevelForLoad { get; }

    /// <param name="level">Scene index.</param>
    /// <param name="forceLoad">Loads the level even when it is the present one.</param>
    void LoadLevel(int level, bool forceLoad);
}
