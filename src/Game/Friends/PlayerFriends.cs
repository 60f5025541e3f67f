using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Friends;

/// <summary>
/// The list of friends as part of the player's data. Only for whoever builds on the game, which itself asks <see cref="IFriendService"/> and
/// <see cref="UserFriendsTable"/>.
/// </summary>
public static class PlayerFriends
{
    private static IFriendService Friends => App.Instance.Get<IFriendService>()!;

    extension(IPlayerDataService player)
    {
        /// <inheritdoc cref="UserFriendsTable.GetFriendStatus"/>
        public FriendStatus GetFriendStatus(string? friendID) => UserDBManager.userFriends.GetFriendStatus(friendID);

        /// <inheritdoc cref="IFriendService.TryAddFriend"/>
        public bool TryAddFriend(string? friendID, string friendName, int friendAvaId) => Friends.TryAddFriend(friendID, friendName, friendAvaId);

        /// <inheritdoc cref="IFriendService.AddFriend"/>
        public void AddFriend(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null) =>
            Friends.AddFriend(friendID, status, friendName, friendAvaId, autoSave, extraDataAction);

        /// <inheritdoc cref="IFriendService.RemoveFriend"/>
        public void RemoveFriend(string? friendID) => Friends.RemoveFriend(friendID);

        /// <inheritdoc cref="IFriendService.UpdateFriendData"/>
        public void UpdateFriendData(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null) =>
            Friends.UpdateFriendData(friendID, status, friendName, friendAvaId, autoSave, extraDataAction);
    }
}
