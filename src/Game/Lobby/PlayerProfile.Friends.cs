using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;

namespace Sixfold.Game.Lobby;

// The two lists: friends, and requests of both sides.
public sealed partial class PlayerProfile
{
    private FriendRows friends = null!;

    private void FillLists()
    {
        friends = new FriendRows((RectTransform)Transform, friendItemTemplate, friendsPopupTemplate, FindList) { MenuOffset = friendPopupOffset, MenuPivot = friendPopupPivot };
        friends.Changed += TellWhoAsks;
        friends.ListFriends();
        UserDBManager.ProfileReplaced += friends.ListFriends;
        Subscribe(NotificationType.OnFriendsListUpdate, (_, sent) => friends.Hear(sent));
        Subscribe(NotificationType.OnFriendOnlineStatus, (_, sent) => friends.Hear(sent));
    }

    private ScrollView? FindList(UserFriendRecord record) => record.FriendStatus switch
    {
        FriendStatus.FriendConfirmed or FriendStatus.PlayerConfirmed or FriendStatus.Confirmed => friendsScrollRect,
        FriendStatus.FriendRejected or FriendStatus.PlayerRejected => null,
        _ => invitesScrollRect,
    };

    private void TellWhoAsks()
    {
        var isAsked = UserDBManager.userFriends.Any(static friend => friend.FriendStatus == FriendStatus.WaitPlayerConfirmation);
        newRequest.SafeSetActive(isAsked);
        playerProfileMenu?.GetMainMenuPanelItemByTab(PlayerProfileMenuTab.New)?.NotifyIconShow(isAsked);
        noFriends.SafeSetActive(friendsScrollRect.Content.ChildCount == 0);
        noInvites.SafeSetActive(invitesScrollRect.Content.ChildCount == 0);
    }
}
