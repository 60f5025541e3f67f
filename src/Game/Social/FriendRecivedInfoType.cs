namespace Sixfold.Game.Social;

/// <summary>What a friend has sent.</summary>
public enum FriendRecivedInfoType
{
    /// <summary>He asks to be a friend.</summary>
    InviteFriend = 0,

    /// <summary>He agreed to be one.</summary>
    InviteFriendConfirm = 1,

    /// <summary>He asks into his party.</summary>
    InviteLobby = 2,

    /// <summary>He asked into his party while the player was away, and has left it since.</summary>
    MissedLobby = 3,

    /// <summary>He wanted to play while the player was away.</summary>
    MissedGame = 4,

    /// <summary>His party goes on without the player.</summary>
    RemovedFromLobby = 5,

    /// <summary>His party can't take the player who wanted into it.</summary>
    RefusedByLobby = 6,

    /// <summary>There is no party of his any more.</summary>
    LobbyIsOver = 7,

    /// <summary>He can't come into the party that the player called him to.</summary>
    DeclinedLobby = 8,

    /// <summary>He has come into the player's party.</summary>
    JoinedLobby = 9,

    /// <summary>He was the last in the party but for the player, and has left it.</summary>
    LeftLobby = 10,
}
