using System.Numerics;
using System.Text.RegularExpressions;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Chat;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Friends;

public sealed class FriendStatusTests : IDisposable
{
    private const FriendStatus None = FriendStatus.None, Asked = FriendStatus.WaitFriendConfirmation, IsAsked = FriendStatus.WaitPlayerConfirmation,
        Agreed = FriendStatus.PlayerConfirmed, Friends = FriendStatus.Confirmed, Refused = FriendStatus.PlayerRejected;

    private readonly PlayerGame game = new();

    private static ChatService Chat => App.Instance.Get<ChatService>()!;

    private static IFriendService Service => App.Instance.Get<IFriendService>()!;

    public void Dispose() => game.Dispose();

    [Theory]
    // The friend asks for friendship.
    [InlineData("invite", None, IsAsked, "")]
    [InlineData("invite", Asked, Friends, "ConfirmFriendInvite")]
    [InlineData("invite", Agreed, Friends, "ConfirmFriendInvite")]
    [InlineData("invite", Refused, Refused, "RejectFriendInvite")]
    // The friend agrees.
    [InlineData("confirm", Asked, Friends, "UpdateFriendInfo")]
    [InlineData("confirm", None, IsAsked, "")]
    [InlineData("confirm", Refused, None, "")]
    // The friend refuses, or confirms a refusal.
    [InlineData("reject", Friends, None, "RejectFriendConfirm")]
    [InlineData("reject", None, None, "")]
    [InlineData("rejected", Refused, None, "")]
    // The friend comes online and tells how the friendship stands there.
    [InlineData("update 2", Friends, Asked, "")]
    [InlineData("update 2", None, None, "")]
    [InlineData("update 2", IsAsked, IsAsked, "")]
    [InlineData("update 12", None, IsAsked, "UpdateFriendInfo")]
    [InlineData("update 12", Refused, Refused, "RejectFriendInvite")]
    [InlineData("update 12", Friends, Friends, "")]
    [InlineData("update 12", Agreed, Friends, "")]
    // The friend wants to join the player's match.
    [InlineData("join", Asked, Friends, "")]
    [InlineData("join", None, Refused, "RejectFriendInvite")]
    [InlineData("join", IsAsked, IsAsked, "")]
    public void Two_views_of_a_friendship_come_together(string message, FriendStatus before, FriendStatus after, string answer)
    {
        if (before != None)
            game.Friends.AddFriend("rook", before, "Rook", 1, true);
        Receive(message);
        Assert.Equal((after, answer), (UserDBManager.userFriends.GetFriendStatus("rook"), Answers()));
    }

    [Fact]
    public void A_full_list_refuses_newcomers_and_keeps_friends()
    {
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        for (var i = 1; i < UserFriendsTable.MaxFriends; i++)
            game.Friends.AddFriend($"{i}", Friends, "", 1, true);
        Receive("invite");
        Assert.Equal((Friends, "ConfirmFriendInvite"), (UserDBManager.userFriends.GetFriendStatus("rook"), Answers()));
        foreach (var message in (string[])["invite", "confirm", "update 12"])
            Receive(message, "stranger");
        Assert.Equal((None, "ConfirmFriendInvite RejectFriendInvite RejectFriendInvite RejectFriendInvite"), (UserDBManager.userFriends.GetFriendStatus("stranger"), Answers()));

        // A friend who is removed makes room at once.
        game.Friends.UpdateFriendData("1", Refused, "", 1, true);
        Receive("invite", "stranger");
        Assert.Equal(IsAsked, UserDBManager.userFriends.GetFriendStatus("stranger"));
    }

    [Fact]
    public void Strangers_who_ask_take_no_friends_place()
    {
        for (var i = 0; i < 60; i++)
            Receive("invite", $"stranger{i}");
        // Whoever asked first isn't pushed off the list, also when he asks again.
        Receive("invite", "stranger0");
        for (var i = 60; i < 80; i++)
            Receive("invite", $"stranger{i}");
        Assert.Equal(Enumerable.Range(0, 10).Concat(Enumerable.Range(70, 10)), Enumerable.Range(0, 80).Where(i => UserDBManager.userFriends.GetFriendStatus($"stranger{i}") == IsAsked));
        Assert.Equal(20, UserDBManager.userFriends.FriendsCount);
        for (var i = 0; i < UserFriendsTable.MaxFriends; i++)
            Assert.True(game.Friends.TryAddFriend($"{i}", "", 1));
        Assert.False(game.Friends.TryAddFriend("one more", "", 1));
    }

    [Fact]
    public void Strangers_who_want_to_join_are_not_remembered_without_end()
    {
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        for (var i = 0; i < 150; i++)
            Receive("join", $"stranger{i}");
        Assert.Equal(101, UserDBManager.userFriends.Count());
        Assert.Equal((Friends, None, Refused), (UserDBManager.userFriends.GetFriendStatus("rook"), UserDBManager.userFriends.GetFriendStatus("stranger49"), UserDBManager.userFriends.GetFriendStatus("stranger50")));
    }

    [Theory]
    [InlineData(5, 90, "SearchMatchDialog")]
    [InlineData(5, 89, "It’s too late to join this match.")]
    [InlineData(6, 120, "This match is full.")]
    public void Only_the_way_that_was_asked_for_is_gone(int players, int timeLeft, string shown)
    {
        var seen = new List<string?>();
        App.Instance.Subscribe(NotificationType.ShowView, (_, sent) => seen.Add($"{(sent as ShowViewNotificationParams)?.ViewName}"));
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => seen.Add((sent as ShowAlertNotificationParams)?.Body));
        ShowNotificationParams? asking = null;
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => asking = sent as ShowNotificationParams);
        ((IChatTarget)Chat).OnConnected();
        Answer("rook");
        Service.JoinFriendGame("rook");
        Service.JoinFriendGame("rook");
        Assert.Equal("JoinFriendGame", Answers());
        Answer("stranger");
        Answer("rook", GameModes.Zombie);
        Assert.Empty(seen);
        Assert.True(asking!.IsOpen!());
        Answer("rook");
        Assert.False(asking.IsOpen());
        Answer("rook");
        Assert.Equal([shown], seen);

        void Answer(string from, GameModes mode = GameModes.Deathmatch) => Service.OnFriendGameInfo(from, "Rook", (int)mode, 4, players, 6, timeLeft, "room", "local");
    }

    /// <summary>The friend's match was still loading when the player asked for the way.</summary>
    [Fact]
    public void Who_has_come_into_a_party_since_is_not_taken_away_from_there()
    {
        game.World.Module<PlayerBackend>().AccountId = "me";
        ((IChatTarget)Chat).OnConnected();
        Service.JoinFriendGame("rook");
        game.Parties.Open(null, null);
        game.Parties.Current!.AddMember("b", "Bea", 0, 0);
        var isTaken = false;
        App.Instance.Subscribe(NotificationType.ShowView, (_, _) => isTaken = true);
        Service.OnFriendGameInfo("rook", "Rook", (int)GameModes.Deathmatch, 4, 1, 6, 100, "room", "local");
        Assert.False(isTaken);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_leaves_his_party_still_follows_a_friend_but_not_the_party(bool wantsPartys)
    {
        game.World.Module<PlayerBackend>().AccountId = "me";
        ((IChatTarget)Chat).OnConnected();
        game.Parties.Open(null, null);
        game.Parties.Current!.AddMember("rook", "Rook", 0, 0);
        if (wantsPartys)
            Service.JoinPartyGame();
        else
            Service.JoinFriendGame("rook");
        game.Parties.Leave(game.Parties.Current, fromGameEnd: false);
        var isTaken = false;
        App.Instance.Subscribe(NotificationType.ShowView, (_, _) => isTaken = true);
        Service.OnFriendGameInfo("rook", "Rook", (int)GameModes.Deathmatch, 4, 1, 6, 100, "room", "local");
        Assert.Equal(!wantsPartys, isTaken);
    }

    /// <summary>As on a machine that has slept: nobody could answer meanwhile.</summary>
    [Fact]
    public void Whoever_stood_still_goes_on_waiting_for_others()
    {
        ((IChatTarget)Chat).OnConnected();
        Service.JoinFriendGame("rook");
        game.Parties.Ask("wren");
        game.World.Step(60);
        Assert.Equal((true, true), (Service.IsAsking, game.Parties.IsAsking));
    }

    /// <summary>
    /// A machine has just woken, and still believes in its old line or knows already that it is broken. Then it says at once that the way into a
    /// match is closed, as that doesn't wait.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_wants_to_join_others_waits_for_the_line(bool isSentInVain)
    {
        IChatTarget line = Chat;
        var told = new List<Func<bool>?>();
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told.Add((sent as ShowNotificationParams)?.IsOpen));
        line.OnConnected();
        if (!isSentInVain)
            line.OnDisconnected(DisconnectCause.Lost);
        Service.JoinFriendGame("rook");
        game.Parties.Ask("wren");
        if (isSentInVain)
            line.OnDisconnected(DisconnectCause.Lost);
        game.Frames(50, 1);
        var asked = isSentInVain ? "JoinFriendGame JoinLobby" : "JoinLobby";
        Assert.Equal((isSentInVain, true, asked), (Service.IsAsking, game.Parties.IsAsking, Answers()));
        Assert.All(told, static isOpen => Assert.True(isOpen!()));
        Assert.Equal(isSentInVain ? 2 : 1, told.Count);
        line.OnConnected();
        Assert.Equal($"{asked} {asked}", Answers());
        game.Frames(8, 1);
        Assert.Equal((isSentInVain, true), (Service.IsAsking, game.Parties.IsAsking));
        // Nobody answers.
        game.Frames(30, 1);
        line.OnConnected();
        Assert.Equal((false, false, $"{asked} {asked}"), (Service.IsAsking, game.Parties.IsAsking, Answers()));
    }

    /// <summary>The server has started anew, and the player was back there first.</summary>
    [Fact]
    public void Who_wants_into_a_party_asks_again_once_its_friend_is_back()
    {
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        ((IChatTarget)Chat).OnConnected();
        game.Parties.Ask("rook");
        game.Frames(8, 1);
        Tell(OnlineStatus.InParty);
        Assert.Equal(2, Regex.Count(Answers(), "JoinLobby"));
        game.Frames(8, 1);
        Assert.True(game.Parties.IsAsking);
    }

    [Fact]
    public void Who_has_played_a_match_since_is_not_called_back_to_what_he_wanted_before()
    {
        IChatTarget line = Chat;
        var told = new List<FriendRecivedInfoType>();
        App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => told.Add(((FriendNewsParams)sent!).Type));
        line.OnConnected();
        Service.JoinFriendGame("rook");
        game.Parties.Ask("wren");
        line.OnDisconnected(DisconnectCause.Lost);
        Network.Client.OfflineMode = true;
        Network.Client.CreateRoom(new RoomOptions { Name = "room" });
        game.Frames(40, 1);
        App.Instance.Get<INetService>()!.CancelSearching();
        game.Frames(2);
        line.OnConnected();
        Assert.Equal("JoinFriendGame JoinLobby", Answers());
        // Nor does he read that they can't take him.
        Assert.Empty(told);
    }

    /// <summary>It came while the player looked for a match, where nothing disturbs him.</summary>
    [Theory]
    [InlineData(OnlineStatus.InParty, true, FriendRecivedInfoType.InviteLobby)]
    [InlineData(OnlineStatus.Online, true, FriendRecivedInfoType.MissedLobby)]
    // Nobody knows.
    [InlineData(OnlineStatus.Offline, false, FriendRecivedInfoType.InviteLobby)]
    public void An_invitation_that_is_read_after_a_match_still_holds_or_was_missed(int friend, bool isConnected, FriendRecivedInfoType expected)
    {
        if (isConnected)
            ((IChatTarget)Chat).OnConnected();
        var told = new List<FriendRecivedInfoType>();
        App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => told.Add(((FriendNewsParams)sent!).Type));
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        game.World.Find("LoadingLogo")?.Destroy();
        var cover = new SceneObject("LoadingLogo");
        game.Parties.Tell(FriendRecivedInfoType.InviteLobby, "rook", "Rook", 1);
        Network.Client.OfflineMode = true;
        Network.Client.CreateRoom(new RoomOptions { Name = "room" });
        game.Frames(10);
        Assert.True(App.Instance.Get<INetService>()!.IsInMatch);
        App.Instance.Get<INetService>()!.CancelSearching();
        Tell(friend);
        cover.Destroy();
        game.Frames(2);
        Assert.Equal([expected], told);
    }

    [Fact]
    public void Who_wants_into_a_match_reads_that_it_has_ended()
    {
        var read = new List<string?>();
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => read.Add((sent as ShowAlertNotificationParams)?.Body));
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        ((IChatTarget)Chat).OnConnected();
        Tell(OnlineStatus.Playing);
        Service.JoinFriendGame("rook");
        Tell(OnlineStatus.Playing);
        Assert.Empty(read);
        Tell(OnlineStatus.Online);
        Tell(OnlineStatus.Offline);
        Assert.Equal(["This match is over, or the connection to it is lost."], read);
    }

    [Fact]
    public void An_open_menu_offers_only_what_its_friend_can_still_do()
    {
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        Tell(OnlineStatus.Online);
        var menu = game.World.Content.Load<SceneObject>("Ui/Social/FriendPopup")!.Copy(Canvas.Make("Screen").Transform).Get<FriendItemPopup>()!;
        menu.Init(UserDBManager.userFriends.GetFriendRecord("rook", false)!, PivotPosition.TopRight, true, 0);
        menu.Show();
        Assert.Equal((true, true), (menu.lobbyButton!.Owner.IsActive, menu.lobbyButton.Interactable));
        // The others don't move below the pointer.
        Tell(OnlineStatus.Playing);
        Assert.Equal((true, false), (menu.lobbyButton.Owner.IsActive, menu.lobbyButton.Interactable));
        Tell(OnlineStatus.Online);
        Assert.True(menu.lobbyButton.Interactable);
    }

    [Fact]
    public void A_double_click_opens_a_friends_menu_and_one_click_goes_on_to_the_next_friends()
    {
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.Module<PointerModule>().DoubleClickSeconds = 0.25;
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        game.Friends.AddFriend("pawn", Friends, "Pawn", 1, true);
        var list = Canvas.Make("Screen").Owner.Add<ScrollView>();
        list.Content = (RectTransform)list.Transform;
        var content = game.World.Content;
        new FriendRows(list.Content, content.Load<FriendInfoItem>("Ui/Social/FriendRow"), content.Load<FriendItemPopup>("Ui/Social/FriendPopup"), _ => list).ListFriends();
        var buttons = game.World.FindAll<FriendInfoItem>().ConvertAll(static row => row.menuButton!.Owner);
        list.Content.GetChild(0).Position += new Vector3(0, 400, 0);
        game.Frames(5);
        var hands = game.World.Module<InputModule>().Played;
        hands.Click(buttons[0]).Wait(3).Click(buttons[0]);
        game.Frames(40);
        Assert.True(Menu().Transform.IsBelow(buttons[0].Transform));
        hands.MoveTo(PlayedInput.MiddleOf(buttons[1])).Press().Wait(8).Release();
        game.Frames(40);
        Assert.True(Menu().Transform.IsBelow(buttons[1].Transform));

        FriendItemPopup Menu() => Assert.Single(game.World.FindAll<FriendItemPopup>());
    }

    [Fact]
    public void Who_came_back_can_be_invited_again_when_he_is_away()
    {
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        var friend = UserDBManager.userFriends.GetFriendRecord("rook", false)!;
        friend.invitedInGame = friend.invitedInLobby = true;
        foreach (var status in (int[])[OnlineStatus.Online, OnlineStatus.Offline])
            ((IChatTarget)Chat).OnStatusUpdate("rook", status, false, null);
        Assert.Equal((false, false), (friend.invitedInGame, friend.invitedInLobby));
    }

    /// <summary>The server notices some seconds later that a machine has fallen asleep.</summary>
    [Theory]
    [InlineData(15, true)]
    [InlineData(600, false)]
    public void An_invitation_waits_for_a_friend_who_went_before_it_arrived(int seconds, bool waits)
    {
        game.World.Module<PlayerBackend>().AccountId = "me";
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        ((IChatTarget)Chat).OnConnected();
        Tell(OnlineStatus.Online);
        game.Parties.Open("rook", "Rook");
        game.Frames(seconds, 1);
        Tell(OnlineStatus.Offline);
        Assert.Equal(waits, game.Lines.Any(static line => line.Contains("userId=rook title=Invite in lobby")));
    }

    /// <summary>The server's messages are there before the chat, which tells where friends are.</summary>
    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void Whose_machine_wakes_can_join_the_party_that_waits_for_him()
    {
        var push = new Push();
        Platforms.Push = push;
        game.World.Module<PlayerBackend>().AccountId = "me";
        game.User.isBattleTutorialFinished = game.User.isMetaTutorialFinished = true;
        game.Friends.AddFriend("rook", Friends, "Rook", 1, true);
        game.World.LayViews();
        game.World.LoadScene(SceneIds.Lobby);
        game.Until(() => game.World.Find<MainMenu>() is { CanReadNotices: true });
        App.Instance.Get<IPushNotificationsService>()!.InitializeNotifications();
        game.Frames(20);
        var told = new List<NotificationDialogType>();
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told.Add(((ShowNotificationParams)sent!).NotificationType));
        push.Deliver("rook", "Invite in lobby");
        game.Frames(50);
        ((IChatTarget)Chat).OnConnected();
        game.Frames(2);
        Tell(OnlineStatus.InParty);
        game.Until(() => told.Count > 0);
        Assert.Equal([NotificationDialogType.Ok], told);
    }

    private static void Tell(int status) => ((IChatTarget)Chat).OnStatusUpdate("rook", status, false, null);

    private void Receive(string message, string from = "rook")
    {
        switch (message.Split(' '))
        {
            case ["invite"]:
                Service.OnFriendInvite(from, "Rook", 1, 2, false, false);
                break;
            case ["confirm"]:
                Service.OnFriendConfirmInvite(from, "Rook", 1);
                break;
            case ["reject"]:
                Service.OnFriendRejectInvite(from, "Rook", 1, 0);
                break;
            case ["rejected"]:
                Service.OnRejectFriendConfirm(from, "Rook", 1);
                break;
            case ["update", var status]:
                Service.OnUpdateFriendInfo(from, "Rook", 1, Enum.Parse<FriendStatus>(status));
                break;
            case ["join"]:
                Service.OnJoinFriendGame(from, "Rook", 1);
                break;
        }
    }

    /// <summary>The kinds of what was sent.</summary>
    private string Answers() => string.Join(' ', game.Lines.Select(line => Regex.Match(line, "Try to send message .* type (\\w+)")).Where(match => match.Success).Select(match => match.Groups[1].Value));

    private sealed class Push : IPushPlatform
    {
        public event Action<PushMessage>? Received;

        public BackendClient? Backend { get; set; }

        public void Deliver(string sender, string title) =>
            Received!(new PushMessage(sender, new TitledMessagePattern(title, "").ToString(), new Dictionary<string, string>(), default));

        public void Send(string userId, string message, bool waits, Action<bool> done) => done(true);
    }
}
