using System.Globalization;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Players;

// What other players see and find: name, avatar, friends.
public sealed partial class PlayFabService
{
    public void UpdateUserName(string name)
    {
        if (Backend.IsLoggedIn)
            SetPlayerName(name, static _ => { });
    }

    public void SetPlayerName(string name, Action<BackendError?> callback) => Client.UpdateDisplayName(name, answer =>
    {
        Log("The backend's name for the player: {0}", answer.Error?.ToString() ?? "set");
        callback(answer.Error);
    });

    public void GetPlayerName(string playerId, Action<string?, BackendError?> callback) =>
        Client.GetAccountInfo(playerId, answer => callback(answer.Value?.DisplayName, answer.Error));

    public void UpdatePlayerAvatar(int avatarId)
    {
        if (Backend.IsLoggedIn)
            Client.UpdateAvatarUrl(avatarId.ToString(CultureInfo.InvariantCulture), answer => ValueOrLog(answer));
    }

    public void IntroducePlayer()
    {
        UpdatePlayerAvatar(_playerDataService.PlayerAvatarID);
        GetFriendsList(known =>
        {
            // The game may be starting over by now.
            if (known is null || !UserDBManager.WasInited)
                return;
            foreach (var friend in UserDBManager.userFriends)
                if (friend.FriendStatus.HasFlag(FriendStatus.FriendConfirmed) && !known.Any(one => one.PlayerId == friend.friendID))
                    AddFriend(friend.friendID);
        });
    }

    public void UpdateUserAvatarUrl(string url)
    {
        if (Backend.IsLoggedIn)
            Client.UpdateAvatarUrl(url, answer => Log("The backend's avatar for the player: {0}", answer.Error?.ToString() ?? "set"));
    }

    public void GetAccountInfoByNickname(string nickname, Action<AccountInfo?> callback)
    {
        if (Backend.IsLoggedIn)
            Client.GetAccountInfoByName(nickname, answer => callback(answer.Value));
        else
            callback(null);
    }

    public void AddFriend(string playfabID, Action<Done?>? callback = null)
    {
        if (Backend.IsLoggedIn)
            Client.AddFriend(playfabID, answer => callback?.Invoke(answer.Value));
        else
            callback?.Invoke(null);
    }

    public void RemoveFriend(string playfabID, Action<Done?>? callback = null)
    {
        if (Backend.IsLoggedIn)
            Client.RemoveFriend(playfabID, answer => callback?.Invoke(answer.Value));
        else
            callback?.Invoke(null);
    }

    public void GetFriendsList(Action<IReadOnlyList<FriendInfo>?> callback)
    {
        if (Backend.IsLoggedIn)
            Client.GetFriends(answer => callback(answer.Value));
        else
            callback(null);
    }

    /// <summary>Tells the backend about friends whose friendship is confirmed. It makes the friends' leaderboard from them.</summary>
    private void MirrorFriend(UpdateFriendsNotificationParams friend)
    {
        if (friend.UpdateType == FriendUpdateType.None)
            return;

        if (friend.UpdateType != FriendUpdateType.Remove && UserDBManager.userFriends.GetFriendStatus(friend.FriendID).HasFlag(FriendStatus.FriendConfirmed))
            AddFriend(friend.FriendID);
        else
            RemoveFriend(friend.FriendID);
    }
}
