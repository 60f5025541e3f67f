namespace Sixfold.Game.Lobby;

public enum LobbyCase
{
    /// <summary>For an advertisement.</summary>
    Free,

    /// <summary>For game currency.</summary>
    Rare,

    /// <summary>For real money.</summary>
    Premium,
}
