using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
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

    public void OnFindPlayerClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchFriendDialog));
    }

    private void ListFriends()
    {
        var friends = new FriendRows((RectTransform)Transform, friendItemPrefab, friendsPopupPrefab, FindList) { MenuOffset = friendPopupOffset, MenuPivot = friendPopupPivot };
        friends.Changed += () =>
        {
            var online = friends.Ids.Count(static id => UserDBManager.userFriends.GetFriendRecord(id, false) is { onlineStatus: not OnlineStatus.Offline });
            onlineFriendsField.Write(localeService.Format("ids_online1", online));
            noFriends.SafeSetActive(friends.Ids.Count == 0);
        };
        friends.ListFriends();
        Subscribe(NotificationType.OnFriendsListUpdate, (_, sent) => friends.Hear(sent));
        Subscribe(NotificationType.OnFriendOnlineStatus, (_, sent) => friends.Hear(sent));
    }

    private ScrollView? FindList(UserFriendRecord friend) =>
        friend.FriendStatus is FriendStatus.FriendRejected or FriendStatus.PlayerRejected ? null : friendsScrollRect;
}
