namespace Sixfold.Game.Lobby;

/// <summary>The tabs that the player's side panel can have.</summary>
public enum PlayerProfileMenuTab
{
    Friends = 0,
    Facebook = 1,

    /// <summary>Requests that wait for an answer.</summary>
    New = 2,
    Settings = 3,
}
