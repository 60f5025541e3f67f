using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Friends;

/// <summary>
/// Friendships, and the way into a friend's match. Each of two friends stores a view of the friendship (<see cref="UserFriendsTable"/>); private
/// messages bring the two views together.
/// </summary>
public interface IFriendService : IService
{
    /// <summary>Asks a player for friendship. False when that was done already or the list is full.</summary>
    bool TryAddFriend(string? friendID, string friendName, int friendAvaId);

    /// <summary>Accepts another player's request. When the list is full, the player is told so and the request waits on.</summary>
    void AcceptFriend(string friendId, string friendName, int friendAvaId);

    /// <summary>Takes a friend off the list, refuses his request, or takes the player's own back.</summary>
    void EndFriendship(string friendId, string friendName, int friendAvaId);

    /// <summary>Changes only the list, as the next two do: the other player hears of it when both are online.</summary>
    void AddFriend(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null);

    void RemoveFriend(string? friendID);

    /// <param name="status">None keeps the status of a known friend.</param>
    /// <param name="friendAvaId">-1 keeps the avatar.</param>
    void UpdateFriendData(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null);

    /// <summary>Leaves an invitation into the player's party for a friend who is away. He finds it when he is back.</summary>
    void InviteAway(UserFriendRecord friend);

    /// <summary>The player has asked for the way into somebody's match, and waits for the answer.</summary>
    bool IsAsking { get; }

    /// <summary>
    /// Asks a friend for the way into the friend's match, and tells the player so until an answer is there. Asking again changes nothing.
    /// </summary>
    void JoinFriendGame(string userId);

    /// <summary>Asks all members of the player's party for the way into their match. Whoever is in it answers.</summary>
    void JoinPartyGame();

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
