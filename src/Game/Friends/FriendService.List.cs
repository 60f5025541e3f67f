using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Friends;

// The player's list of friends, and what he himself decides: to ask for a friendship, to accept one and to end it.
public sealed partial class FriendService
{
    private static UserFriendsTable Friends => UserDBManager.userFriends;

    public bool TryAddFriend(string? friendID, string friendName, int friendAvaId)
    {
        if (!HasRoomForFriend() || string.IsNullOrWhiteSpace(friendID)
            || (Friends.GetFriendStatus(friendID) & (FriendStatus.WaitFriendConfirmation | FriendStatus.PlayerConfirmed)) != 0)
            return false;

        UpdateFriendData(friendID, FriendStatus.WaitFriendConfirmation, friendName, friendAvaId, true);
        chat.InviteFriend(friendID, IsJoinGameDisabled);
        pushNotifications.SendMessageToUser(friendID, AwayNotices.FriendRequest, $"'{player.PlayerName}' has added you to his frinds, add him!");
        return true;
    }

    public void AcceptFriend(string friendId, string friendName, int friendAvaId)
    {
        if (!HasRoomForFriend())
            return;
        UpdateFriendData(friendId, FriendStatus.PlayerConfirmed, friendName, friendAvaId, autoSave: true);
        chat.ConfirmFriendInvite(friendId);
    }

    public void EndFriendship(string friendId, string friendName, int friendAvaId)
    {
        UpdateFriendData(friendId, FriendStatus.PlayerRejected, friendName, friendAvaId, autoSave: true);
        chat.RejectFriendInvite(friendId, RejectFriendType.None);
    }

    public void AddFriend(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (string.IsNullOrWhiteSpace(friendID))
            return;

        var previous = Friends.GetFriendStatus(friendID);
        if (Friends.AddItem(friendID, status, friendName, friendAvaId, autoSave, extraDataAction))
            TellFriendChange(friendID, FriendUpdateType.Add, FriendStatus.None);
        else
            TellFriendChange(friendID, FriendUpdateType.Update, previous);

        foreach (var record in Friends.Surplus.ToArray())
            RemoveFriend(record.friendID);
    }

    public void RemoveFriend(string? friendID)
    {
        var previous = Friends.GetFriendStatus(friendID);
        if (Friends.RemoveItem(friendID))
            TellFriendChange(friendID!, FriendUpdateType.Remove, previous);
    }

    public void UpdateFriendData(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (Friends.GetFriendRecord(friendID, true) is not { } friend)
        {
            if (status != FriendStatus.None)
                AddFriend(friendID, status, friendName, friendAvaId, autoSave, extraDataAction);
            return;
        }

        if (status == FriendStatus.FriendRejected)
        {
            RemoveFriend(friendID);
            return;
        }

        var previous = friend.FriendStatus;
        friend.friendName = friendName;
        if (friendAvaId >= 0)
            friend.friendAvaId = friendAvaId;
        if (status != FriendStatus.None)
            friend.FriendStatus = status;
        if (autoSave)
            friend.Save();
        TellFriendChange(friend.friendID, FriendUpdateType.Update, previous);
    }

    /// <summary>Tells the player when there is none.</summary>
    private bool HasRoomForFriend()
    {
        if (Friends.IsFull)
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellFull(locale));
        return !Friends.IsFull;
    }

    private void TellFriendChange(string friendId, FriendUpdateType type, FriendStatus previous) =>
        Dispatch(NotificationType.OnFriendsListUpdate, UpdateFriendsNotificationParams.Create(friendId, type, previous));
}
