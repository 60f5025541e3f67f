using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Friends;

/// <summary>
/// Friendships, and the way into a friend's match. Each of two friends stores a view of the friendship; private messages bring the two views
/// together.
/// </summary>
public interface IFriendService : IService
{
    /// <summary>The player is in a match that friends can't join.</summary>
    bool IsJoinGameDisabled { get; }

    void InviteFriend(string userId);

    /// <summary>Refuses a request, or ends a friendship.</summary>
    void RejectFriendInvite(string userId, RejectFriendType reason);

    void ConfirmFriendInvite(string userId);

    /// <summary>
    /// Asks a friend for the way into the friend's match, and tells the player so until an answer is there. Asking again changes nothing.
    /// </summary>
    void JoinFriendGame(string userId);

    /// <summary>Asks all members of the player's party for the way into their match. Whoever is in it answers.</summary>
    void JoinPartyGame();

    /// <summary>A friend has come, gone or begun something else.</summary>
    /// <param name="userId">The friend.</param>
    /// <param name="status">One of <see cref="Social.OnlineStatus"/>.</param>
    /// <param name="message">Null keeps the friend's last message.</param>
    void OnStatus(string userId, int status, string? message);

    // Messages from other players. The first argument is the sender, whom the server vouches for; the other values may be anything.

    void OnFriendInvite(string friendId, string nickName, int avaId, int onlineStatus, bool flag, bool joinGameDisabled);

    void OnFriendRejectInvite(string friendId, string nickName, int avaId, int reason);

    void OnRejectFriendConfirm(string friendId, string nickName, int avaId);

    void OnFriendConfirmInvite(string friendId, string nickName, int avaId);

    void OnUpdateFriendInfo(string friendId, string nickName, int avaId, FriendStatus remoteStatus);

    void OnJoinFriendGame(string friendId, string nickName, int avaId);

    void OnFriendGameInfo(
        string friendId, string nickName, int gameModeId, int levelId, int players, int maxPlayers, int timeLeft, string roomName, string region);
}
