using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

// The player's friends, from whom the party grows.
public sealed partial class TeamLobbyScreen
{
    /// <summary>How many are online.</summary>
    public Label? onlineFriendsField;

    public ScrollView? friendsScrollRect;

    /// <summary>Seen instead of an empty list.</summary>
    public SceneObject? noFriends;

    public FriendInfoItem? friendItemPrefab;
    public FriendItemPopup? friendsPopupPrefab;
    public float friendPopupOffset = 30;
    public PivotPosition friendPopupPivot = PivotPosition.TopRight;

    private readonly Dictionary<string, FriendInfoItem> friendsItems = [];
    private FriendItemPopup? friendsCurrentPopup;

    public void OnFindPlayerClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchFriendDialog));
    }

    private void ListFriends()
    {
        foreach (var friend in UserDBManager.userFriends)
            AddFriend(friend);
        SortFriends();
        Subscribe(NotificationType.OnFriendsListUpdate, OnFriendsListUpdate);
        Subscribe(NotificationType.OnFriendOnlineStatus, (_, sent) =>
        {
            if (sent is not FriendOnlineParams { FriendId: var id } || !friendsItems.TryGetValue(id, out var row))
                return;
            row.UpdateOnlineStatus();
            SortFriends();
        });
    }

    private void OnFriendsListUpdate(NotificationType type, NotificationParams? sent)
    {
        if (sent is not UpdateFriendsNotificationParams change)
            return;
        if (change.UpdateType == FriendUpdateType.Remove)
            RemoveFriend(change.FriendID);
        else if (UserDBManager.userFriends.GetFriendRecord(change.FriendID, true) is { } friend)
            AddFriend(friend);
        SortFriends();
    }

    private void AddFriend(UserFriendRecord friend)
    {
        if (friend.FriendStatus is FriendStatus.FriendRejected or FriendStatus.PlayerRejected)
        {
            RemoveFriend(friend.friendID);
            return;
        }
        if (friendItemPrefab is null || friendsScrollRect is null)
            return;
        if (!friendsItems.TryGetValue(friend.friendID, out var row))
            friendsItems.Add(friend.friendID, row = friendItemPrefab.Copy(friendsScrollRect.Content));
        row.InitItem(friend, ShowFriendPopup);
    }

    private void RemoveFriend(string id)
    {
        if (friendsItems.Remove(id, out var row))
            row.Owner.Destroy();
    }

    private void SortFriends()
    {
        var place = 0;
        foreach (var row in friendsItems.Values.OrderBy(row => row.OnlineSortIndex).ThenBy(row => row.FriendStatusSortIndex))
            row.Transform.SiblingIndex = place++;
        var online = friendsItems.Keys.Count(id => UserDBManager.userFriends.GetFriendRecord(id, false) is { onlineStatus: not 0 });
        onlineFriendsField.Write(localeService.Format("ids_online1", online));
        noFriends.SafeSetActive(friendsItems.Count == 0);
    }

    /// <summary>One is open at most.</summary>
    private void ShowFriendPopup(RectTransform anchor, UserFriendRecord friend)
    {
        if (friendsCurrentPopup.Exists() || friendsPopupPrefab is null)
            return;
        friendsCurrentPopup = friendsPopupPrefab.Copy(anchor);
        // Beside the lowest rows there is no room below.
        var pivot = anchor.Position.Y < ((RectTransform)Transform).Size.Y / 2 ? PivotPosition.BottomRight : friendPopupPivot;
        friendsCurrentPopup.Init(friend, pivot, true, friendPopupOffset);
        friendsCurrentPopup.Show();
    }
}
