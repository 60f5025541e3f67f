namespace Sixfold.Game.Match;

/// <summary>How far a match is. The room keeps it; only the master writes it.</summary>
public enum GameState
{
    /// <summary>The room gathers its players.</summary>
    Prepare = 0,
    Play = 1,
    Finish = 2,

    /// <summary>A zombie match whose player looks at the menu.</summary>
    Paused = 3,

    /// <summary>The players load the level.</summary>
    Loading = 4,
}
