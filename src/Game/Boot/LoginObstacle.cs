namespace Sixfold.Game.Boot;

/// <summary>Why a player can't log in to the server.</summary>
internal enum LoginObstacle
{
    None,
    Silence,

    /// <summary>Another server answers in place of the one that the player knows. The player decides whether to trust it.</summary>
    OtherServer,

    /// <summary>The server is too new for this program.</summary>
    OldGame,

    /// <summary>A newer program has used the folder of the server on this machine, so this one can't start it.</summary>
    NewerData,

    /// <summary>The server is too old for this program.</summary>
    OldServer,

    /// <summary>The server's disk is too full for new players.</summary>
    FullDisk,

    /// <summary>The server has another reason of its own.</summary>
    Refusal,
}
