
namespace Sixfold.Game.Core;

/// <summary>What a friend has sent, or what has happened between the friend and the player.</summary>
public enum FriendRecivedInfoType
{
    /// <summary>The friend asks for friendship.</summary>
    InviteFriend = 0,

    /// <summary>The friend has agreed to the player's request.</summary>
    InviteFriendConfirm = 1,

    /// <summary>The friend invites the player into a party.</summary>
    InviteLobby = 2,

    /// <summary>The friend invited the player, who was away, into a party, and has left it since.</summary>
    MissedLobby = 3,

    /// <summary>The friend invited the player, who was away, into a match.</summary>
    MissedGame = 4,

    /// <summary>The friend's party goes on without the player.</summary>
    RemovedFromLobby = 5,

    /// <summary>The player wanted to join the friend's party, which can't take the player in.</summary>
    RefusedByLobby = 6,

    /// <summary>The player wanted to join the friend's party, which no longer exists.</summary>
    LobbyIsOver = 7,

    /// <summary>The friend declines the player's invitation into a party.</summary>
    DeclinedLobby = 8,

    /// <summary>The friend has joined the player's party.</summary>
    JoinedLobby = 9,

    /// <summary>The friend has left the party, and the player is alone in it now.</summary>
    LeftLobby = 10,

    /// <summary>The friend has handed the lead of their party to the player.</summary>
    HandedLobby = 11,
}
