/*
 * Keeps the friends table in step with invitations and tells listeners about each change. A
 * request or an acceptance first checks for room, then goes through UpdateFriendData, which
 * creates, edits or removes the record, and only then is passed to the friends service. AddFriend
 * and RemoveFriend do the table work and end in TellFriendChange, which sends the friend's id, the
 * kind of change and the earlier status. The party is handled by the parties service alone.
 */
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;

namespace Sixfold.Game.Players;

// Friends, and the party the player is in.
public sealed partial class PlayerDataService
{
    public TeamLobby? CurrentTeamLobby => parties.Current;

    private static UserFriendsTable Friends => UserDBManager.userFriends;

    /// <summary>
    /// A friend without a record counts as None, so callers need no null check.
    /// </summary>
    public FriendStatus GetFriendStatus(string? friendID) => Friends.GetFriendRecord(friendID, true)?.FriendStatus ?? FriendStatus.None;

    public bool TryAddFriend(string? friendID, string friendName, int friendAvaId)
    {
        // The status is tested bitwise: either flag, a request still waiting or a confirmed
        // friend, is enough to refuse a second invitation.
        if (!HasRoomForFriend() || string.IsNullOrWhiteSpace(friendID)
            || (GetFriendStatus(friendID) & (FriendStatus.WaitFriendConfirmation | FriendStatus.PlayerConfirmed)) != 0)
            return false;

        UpdateFriendData(friendID, FriendStatus.WaitFriendConfirmation, friendName, friendAvaId, true);
        friends.InviteFriend(friendID);
        pushNotificationsService.SendMessageToUser(friendID, AwayNotices.FriendRequest, $"'{PlayerName}' has added you to his frinds, add him!");
        return true;
    }

    public void AcceptFriend(string friendId, string friendName, int friendAvaId)
    {
        if (!HasRoomForFriend())
            return;
        UpdateFriendData(friendId, FriendStatus.PlayerConfirmed, friendName, friendAvaId, autoSave: true);
        friends.ConfirmFriendInvite(friendId);
    }

    public void AddFriend(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (string.IsNullOrWhiteSpace(friendID))
            return;

        // Read before AddItem, which may overwrite the status that an Update notice has to report.
        var previous = GetFriendStatus(friendID);
        if (Friends.AddItem(friendID, status, friendName, friendAvaId, autoSave, extraDataAction))
            TellFriendChange(friendID, FriendUpdateType.Add, FriendStatus.None);
        else
            TellFriendChange(friendID, FriendUpdateType.Update, previous);

        // Walks a copy, because RemoveFriend takes records out of the table while the loop runs.
        foreach (var record in Friends.Surplus.ToArray())
            RemoveFriend(record.friendID);
    }

    public void RemoveFriend(string? friendID)
    {
        // Must be read before the removal; afterwards the lookup would give None.
        var previous = GetFriendStatus(friendID);
        if (Friends.RemoveItem(friendID))
            TellFriendChange(friendID!, FriendUpdateType.Remove, previous);
    }

    public void UpdateFriendData(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (Friends.GetFriendRecord(friendID, true) is not { } friend)
        {
            // An unknown friend with status None has nothing worth storing, so no record is made.
            if (status != FriendStatus.None)
                AddFriend(friendID, status, friendName, friendAvaId, autoSave, extraDataAction);
            return;
        }

        if (status == FriendStatus.FriendRejected)
        {
            RemoveFriend(friendID);
            return;
        }

        // The record is edited in place, so the old status is kept here for the notice.
        var previous = friend.FriendStatus;
        friend.friendName = friendName;
        // A negative avatar id keeps the stored avatar, just as status None below keeps the stored
        // status.
        if (friendAvaId >= 0)
            friend.friendAvaId = friendAvaId;
        if (status != FriendStatus.None)
            friend.FriendStatus = status;
        if (autoSave)
            friend.Save();
        TellFriendChange(friend.friendID, FriendUpdateType.Update, previous);
    }

    public void DeleteTeamLobby(TeamLobby? deletedLobby, bool fromGameEnd) => parties.Leave(deletedLobby, fromGameEnd);

    /// <summary>Tells the player when there is none.</summary>
    private bool HasRoomForFriend()
    {
        if (Friends.IsFull)
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellFull(localeService));
        return !Friends.IsFull;
    }

    private void TellFriendChange(string friendId, FriendUpdateType type, FriendStatus previous) =>
        Dispatch(NotificationType.OnFriendsListUpdate, UpdateFriendsNotificationParams.Create(friendId, type, previous));
}
