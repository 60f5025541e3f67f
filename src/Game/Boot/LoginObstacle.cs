namespace Sixfold.Game.Boot;

/// <summary>What keeps a player from his server.</summary>
internal enum LoginObstacle
{
    None,
    Silence,

    /// <summary>Another server stands in the place of the one that he knows. He decides whether he goes there.</summary>
    OtherServer,

    /// <summary>The server is too new for this program.</summary>
    OldGame,

    /// <summary>The server is too old for this program.</summary>
    OldServer,

    /// <summary>The server's disk is too full for new players.</summary>
    FullDisk,

    /// <summary>The server has another reason of its own.</summary>
    Refusal,
}
