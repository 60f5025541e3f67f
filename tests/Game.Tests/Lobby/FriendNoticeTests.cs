using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Lobby;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Lobby;

public sealed class FriendNoticeTests
{
    [Theory]
    [InlineData(true, 2, 0, NotificationDialogType.None)]
    [InlineData(true, 2, 3, null)]
    [InlineData(true, 6, 2, NotificationDialogType.Ok)]
    [InlineData(true, 6, 2, NotificationDialogType.None, true)]
    [InlineData(true, 6, 6, null)]
    [InlineData(true, 0, 2, null)]
    [InlineData(false, 2, 0, null)]
    public void Only_confirmed_friends_who_arrive_or_play_are_told_of(bool isConfirmed, int now, int before, NotificationDialogType? notice, bool isClosed = false)
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        new SceneObject("Director").Add<MainMenu>();
        // The chat has been there for a while.
        game.Frames(110);
        UserDBManager.userFriends.AddItem("rook", isConfirmed ? FriendStatus.Confirmed : FriendStatus.FriendConfirmed, "Rook", 0, false);
        UserDBManager.userFriends.GetFriendRecord("rook", true)!.joinGameDisabled = isClosed;
        var told = new List<NotificationDialogType?>();
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told.Add((sent as ShowNotificationParams)?.NotificationType));
        game.Send(NotificationType.OnFriendOnlineStatus, new FriendOnlineParams("rook", now, before));
        Assert.Equal(notice is null ? [] : [notice], told);
    }

    [Fact]
    public void The_way_into_a_match_is_offered_while_its_player_is_there_and_a_friend()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        new SceneObject("Director").Add<MainMenu>();
        game.Frames(2);
        UserDBManager.userFriends.AddItem("rook", FriendStatus.Confirmed, "Rook", 0, false);
        UserDBManager.userFriends.GetFriendRecord("rook", true)!.onlineStatus = OnlineStatus.Playing;
        ShowNotificationParams? told = null;
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told = sent as ShowNotificationParams);
        game.Send(NotificationType.OnFriendOnlineStatus, new FriendOnlineParams("rook", OnlineStatus.Playing, OnlineStatus.Online));
        Assert.True(told!.IsOpen!());
        UserDBManager.userFriends.RemoveItem("rook");
        Assert.False(told.IsOpen());
    }

    /// <summary>By chat, where it names the party's leader, and as one to somebody who was away.</summary>
    [Fact]
    public void An_invitation_that_comes_by_two_ways_is_told_once()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        new SceneObject("Director").Add<MainMenu>();
        game.Frames(2);
        var told = 0;
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, _) => told++);
        game.Send(NotificationType.OnFriendRecivedInfo, new FriendNewsParams(FriendRecivedInfoType.InviteLobby, "leader", "Rook", 3, "rook"));
        game.Send(NotificationType.OnFriendRecivedInfo, new FriendNewsParams(FriendRecivedInfoType.InviteLobby, "rook", "Rook", 3));
        Assert.Equal(1, told);
    }

    [Fact]
    public void Accepting_a_request_makes_a_friend()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        new SceneObject("Director").Add<MainMenu>();
        game.Frames(2);
        ShowNotificationParams? told = null;
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told = sent as ShowNotificationParams);
        game.Send(NotificationType.OnFriendRecivedInfo, new FriendNewsParams(FriendRecivedInfoType.InviteFriend, "rook", "Rook", 3));
        told!.CloseDelegate!(NotificationCloseResult.Negative, null);
        Assert.Null(UserDBManager.userFriends.GetFriendRecord("rook", false));
        // The list has become full since the request came.
        for (var i = 0; i < UserFriendsTable.MaxFriends; i++)
            UserDBManager.userFriends.AddItem($"friend {i}", FriendStatus.Confirmed, "Wren", 0, false);
        told.CloseDelegate(NotificationCloseResult.Positive, null);
        Assert.Null(UserDBManager.userFriends.GetFriendRecord("rook", false));
        game.Frames(2);
        Assert.True(game.Dialogs.IsAnyOpen(static view => view.ViewName == ViewName.AlertDialog));
        UserDBManager.userFriends.RemoveItem("friend 0");
        told.CloseDelegate(NotificationCloseResult.Positive, null);
        Assert.Equal(FriendStatus.PlayerConfirmed, UserDBManager.userFriends.GetFriendRecord("rook", false)!.FriendStatus);
    }
}
