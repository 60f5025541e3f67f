using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

// The two lists: friends, and requests of both sides.
public sealed partial class PlayerProfile
{
    /// <summary>The rows of both lists by the friend's id. The order is that of the last sort, the lowest row first.</summary>
    private List<KeyValuePair<string, FriendInfoItem>> friendsItems = [];

    private FriendItemPopup? friendsCurrentPopup;

    /// <summary>Opens the menu of a friend. One is open at most.</summary>
    public void ShowFriendPopup(RectTransform parent, UserFriendRecord friendRecord)
    {
        if (friendsCurrentPopup.Exists() || !friendsPopupTemplate.Exists())
            return;
        friendsCurrentPopup = friendsPopupTemplate.Owner.Copy(parent).Get<FriendItemPopup>()!;
        friendsCurrentPopup.Transform.MoveToFront();
        // Beside the lowest rows there is no room below.
        var pivot = parent.Position.Y < ((RectTransform)Transform).Size.Y / 2 ? PivotPosition.BottomRight : friendPopupPivot;
        friendsCurrentPopup.Init(friendRecord, pivot, true, friendPopupOffset);
        friendsCurrentPopup.Show();
    }

    /// <summary>Adds the friend's row, or brings it up to date and into the list where it belongs now.</summary>
    /// <returns>Null when the friend belongs into none of the lists.</returns>
    public FriendInfoItem? AddFriendInfoItem(UserFriendRecord record)
    {
        var row = Find(record.friendID);
        if (GetFriendItemContainer(record) is not { } list)
        {
            RemoveFriendInfoItem(record.friendID);
            return null;
        }

        if (row is null)
            friendsItems.Add(new(record.friendID, row = friendItemTemplate.Owner.Copy(list.Content).Get<FriendInfoItem>()!));
        else if (row.Transform.Parent != list.Content)
            row.Transform.SetParent(list.Content, keepWorldPlace: false);
        row.InitItem(record, ShowFriendPopup);
        return row;
    }

    public bool RemoveFriendInfoItem(string friendId)
    {
        if (Find(friendId) is not { } row)
            return false;
        friendsItems.RemoveAll(item => item.Key == friendId);
        row.Owner.Destroy();
        return true;
    }

    /// <summary>Sorts the lists: friends who can be joined first, then others who are online.</summary>
    public void SortFriendItems()
    {
        friendsItems = [.. friendsItems.OrderByDescending(item => item.Value.OnlineSortIndex).ThenByDescending(item => item.Value.FriendStatusSortIndex)];
        foreach (var (id, row) in friendsItems.ToList())
        {
            // A request that has run out is removed by this look.
            if (UserDBManager.userFriends.GetFriendRecord(id, true) is { } record && GetFriendItemContainer(record) is not null)
                row.Transform.MoveToBack();
            else
                RemoveFriendInfoItem(id);
        }

        var isAsked = UserDBManager.userFriends.Any(static friend => friend.FriendStatus == FriendStatus.WaitPlayerConfirmation);
        newRequest.SafeSetActive(isAsked);
        playerProfileMenu?.GetMainMenuPanelItemByTab(PlayerProfileMenuTab.New)?.NotifyIconShow(isAsked);
        noFriends.SafeSetActive(friendsScrollRect.Content.ChildCount == 0);
        noInvites.SafeSetActive(invitesScrollRect.Content.ChildCount == 0);
    }

    public ScrollView? GetFriendItemContainer(UserFriendRecord record) => record.FriendStatus switch
    {
        FriendStatus.FriendConfirmed or FriendStatus.PlayerConfirmed or FriendStatus.Confirmed => friendsScrollRect,
        FriendStatus.FriendRejected or FriendStatus.PlayerRejected => null,
        _ => invitesScrollRect,
    };

    private void ListFriends()
    {
        foreach (var (id, _) in friendsItems.ToList())
            RemoveFriendInfoItem(id);
        foreach (var record in UserDBManager.userFriends)
            AddFriendInfoItem(record);
        SortFriendItems();
    }

    private void OnFriendsListUpdate(NotificationType type, NotificationParams? sent)
    {
        if (sent is not UpdateFriendsNotificationParams change)
            return;
        if (change.UpdateType == FriendUpdateType.Remove)
            RemoveFriendInfoItem(change.FriendID);
        else if (UserDBManager.userFriends.GetFriendRecord(change.FriendID, true) is { } record)
            AddFriendInfoItem(record);
        else
            return;
        SortFriendItems();
    }

    private void OnFriendOnlineStatus(NotificationType type, NotificationParams? sent)
    {
        if (sent is FriendOnlineParams friend)
            Find(friend.FriendId)?.UpdateOnlineStatus();
        SortFriendItems();
    }

    private FriendInfoItem? Find(string friendId) => friendsItems.Find(item => item.Key == friendId).Value;
}
