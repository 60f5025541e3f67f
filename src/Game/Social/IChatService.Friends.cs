using Sixfold.Game.Data;

namespace Sixfold.Game.Social;

// Friendship: what is sent to one player, and what is done when it comes from one.
public partial interface IChatService
{
    void InviteFriend(string userId);

    /// <summary>Refuses a request, or ends a friendship.</summary>
    void RejectFriendInvite(string userId, RejectFriendType reason);

    /// <summary>Tells that a refusal has arrived.</summary>
    void RejectFriendConfirm(string userId);

    void ConfirmFriendInvite(string userId);

    /// <summary>Tells a friend how the friendship stands on this side.</summary>
    void UpdateFriendInfo(string userId, FriendStatus friendStatus);

    /// <summary>
    /// Asks a friend for the way into the friend's match, and tells the player so until an answer is there. Asking again changes nothing.
    /// </summary>
    void JoinFriendGame(string userId);

    /// <summary>Asks all members of the player's party for the way into their match. Whoever is in it answers.</summary>
    void JoinPartyGame();

    /// <summary>Tells a friend the way into the player's match, if friends can join it.</summary>
    void SendGameInfo(string userId);

    void OnFriendInvite(string friendId, string nickName, int avaId, int onlineStatus, bool flag, bool joinGameDisabled);

    void OnFriendRejectInvite(string friendId, string nickName, int avaId, int reason);

    void OnRejectFriendConfirm(string friendId, string nickName, int avaId);

    void OnFriendConfirmInvite(string friendId, string nickName, int avaId);

    void OnUpdateFriendInfo(string friendId, string nickName, int avaId, FriendStatus remoteStatus);

    void OnJoinFriendGame(string friendId, string nickName, int avaId);

    void OnFriendGameInfo(
        string friendId, string nickName, int gameModeId, int levelId, int players, int maxPlayers, int timeLeft, string roomName, string region);
}
