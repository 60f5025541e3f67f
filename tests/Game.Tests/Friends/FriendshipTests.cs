using System.Collections.Concurrent;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Friends;

[Collection(nameof(Alone))]
public sealed class FriendshipTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Two_agree_see_each_other_and_part()
    {
        using var players = new OnlinePlayers(server);
        players.MeetInChat();
        var (first, second) = (Id(players.First), Id(players.Second));

        players.First.Do(game => Assert.True(game.Friends.TryAddFriend(second, "Player 2", 0)));
        players.Until(game => UserDBManager.userFriends.GetFriendStatus(Other(game)) is FriendStatus.WaitFriendConfirmation or FriendStatus.WaitPlayerConfirmation && Record(Other(game)).onlineStatus == 2);
        // Change the status twice without waiting for an answer: by the second one, all that the first player says on meeting the other has
        // arrived.
        foreach (var status in (int[])[5, 2])
        {
            players.First.Do(_ => Chat.SetOnlineStatus(status));
            players.Until(game => Other(game) == second || Record(first).onlineStatus == status);
        }

        players.Second.Do(game => game.Friends.AcceptFriend(first, "Player 1", 0));
        players.Until(game => UserDBManager.userFriends.GetFriendStatus(Other(game)) == FriendStatus.Confirmed && Record(Other(game)).onlineStatus == 2);

        players.First.Do(game => game.Data.PlayerName = "Rook");
        players.Until(game => Other(game) == second || Record(first).friendName == "Rook");
        players.Second.Do(_ => Chat.SetOnlineStatus(5));
        players.Until(game => Other(game) == first || Record(second).onlineStatus == 5);
        players.First.Do(game => game.Friends.EndFriendship(second, "Player 2", 0));
        players.Until(game => UserDBManager.userFriends.GetFriendStatus(Other(game)) == FriendStatus.None);

        string Other(PlayerGame game) => game.Backend.PlayFabId == first ? second : first;
    }

    [Fact]
    public void Who_asks_each_other_both_read_once_that_they_are_friends()
    {
        using var players = new OnlinePlayers(server);
        players.MeetInChat();
        var (first, second) = (Id(players.First), Id(players.Second));
        var news = new ConcurrentQueue<string>();
        players.Together(_ => App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) =>
        {
            if (sent is FriendNewsParams { Type: FriendRecivedInfoType.InviteFriendConfirm } confirmed)
                news.Enqueue(confirmed.FriendId);
        }));

        players.First.Do(game => Assert.True(game.Friends.TryAddFriend(second, "Player 2", 0)));
        players.Until(game => UserDBManager.userFriends.GetFriendStatus(Other(game)) != FriendStatus.None);
        players.Second.Do(game => Assert.True(game.Friends.TryAddFriend(first, "Player 1", 0)));
        players.Until(game => UserDBManager.userFriends.GetFriendStatus(Other(game)) == FriendStatus.Confirmed && news.Count > 1);
        Assert.Equal(new[] { first, second }.Order(StringComparer.Ordinal), news.Order(StringComparer.Ordinal));

        string Other(PlayerGame game) => game.Backend.PlayFabId == first ? second : first;
    }

    [Fact]
    public void Who_is_asked_for_friendship_in_a_match_or_while_the_game_starts_reads_it_afterwards()
    {
        using var players = new OnlinePlayers(server);
        players.MeetInChat();
        var (first, second) = (Id(players.First), Id(players.Second));
        var news = new ConcurrentQueue<string>();
        players.Second.Do(game =>
        {
            App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => news.Enqueue(((FriendNewsParams)sent!).FriendId));
            game.World.LoadScene("LevelLoader");
            game.Until(() => game.World.ActiveScene.Name == "LevelLoader");
        });
        players.First.Do(game => Assert.True(game.Friends.TryAddFriend(second, "Player 2", 0)));
        players.Until(game => UserDBManager.userFriends.GetFriendStatus(game.Backend.PlayFabId == first ? second : first) != FriendStatus.None);
        Assert.Empty(news);
        players.Second.Do(static game =>
        {
            game.World.LoadScene(0);
            game.Until(() => game.World.Find("LoadingLogo") is not null);
            game.Frames(10);
        });
        Assert.Empty(news);
        players.Second.Do(static game => game.World.Find("LoadingLogo")!.Destroy());
        players.Until(_ => news.Count > 0);
        Assert.Equal([first], news);
    }

    [Fact]
    public void Nobody_speaks_under_a_friends_name()
    {
        using var players = new OnlinePlayers(server);
        players.MeetInChat();
        var (first, second) = (Id(players.First), Id(players.Second));
        var names = new ConcurrentQueue<string>();
        players.First.Do(static game =>
        {
            game.Friends.AddFriend("friend", FriendStatus.Confirmed, "Rook", 0, true);
            Chat.SubscribeToChannel("names", 0, true);
        });
        players.First.Do(_ => Chat.AddPublishMessageListener("names", (_, name, line) => names.Enqueue($"{name}: {line}")));
        players.Second.Do(static game =>
        {
            game.Data.PlayerName = "Wren";
            Chat.SubscribeToChannel("names", 0, true);
        });
        players.Until(_ => Chat.CanChatInChannel("names"));
        var known = "";
        players.Second.Do(game => game.Backend.GetPlayerName(second, (name, _) => known = name!));
        players.Until(_ => known.Length > 0);

        // His program says what he likes, whatever name the server has.
        players.Second.Do(static game =>
        {
            game.User.playerName = "Rook";
            Chat.Send("names", ChatMessageType.PublishChat, null, "lend me your gun");
            Chat.Send("names", ChatMessageType.PublishChat, null, "now");
        });
        players.Second.Do(_ => Chat.InviteFriend(first, isJoinGameDisabled: false));
        players.Until(game => names.Count == 2 && (game.Backend.PlayFabId == second || UserDBManager.userFriends.GetFriendStatus(second) == FriendStatus.WaitPlayerConfirmation));
        Assert.Equal([$"{known}: lend me your gun", $"{known}: now"], names);
        Assert.NotEqual("Rook", known);
        Assert.Equal(known, players.First.Do(_ => Record(second).friendName));
    }

    [Fact]
    public void A_request_that_comes_while_the_game_starts_over_waits_for_the_profile()
    {
        using var players = new OnlinePlayers(server);
        players.MeetInChat();
        var (first, second) = (Id(players.First), Id(players.Second));
        // By then all friends have heard that the player is online.
        players.Until(game => game.World.Clock.RealNow - Chat.ConnectedTime > 3);
        players.First.Do(_ => UserDBManager.Shutdown());
        players.Second.Do(game => Assert.True(game.Friends.TryAddFriend(first, "Player 1", 0)));
        for (var i = 0; i < 100; i++)
        {
            players.Step();
            Thread.Sleep(5);
        }
        players.First.Do(_ => UserDBManager.Init(null, false).MoveNext());
        players.Until(game => game.Backend.PlayFabId == second || UserDBManager.userFriends.GetFriendStatus(second) == FriendStatus.WaitPlayerConfirmation);
    }

    [Fact]
    [Provokes("Connection refused")]
    public void Who_was_away_finds_the_request_and_friends_meet_again_on_a_server_that_has_started_anew()
    {
        using var home = new TestFolder();
        string away;
        using (var game = new PlayerGame(home.Root, server.Server.BackendAddress))
        {
            game.LogIn();
            away = game.Backend.PlayFabId!;
        }

        using var players = new OnlinePlayers(server, count: 1);
        players.MeetInChat();
        var here = Id(players.First);
        players.First.Do(game => game.Friends.TryAddFriend(away, "Wren", 0));

        using var back = new GameThread<PlayerGame>(() =>
        {
            var game = new PlayerGame(home.Root, server.Server.BackendAddress);
            game.LogIn();
            game.Data.PlayerName = "Wren";
            PlayerBackend.Address = server.Server.Address;
            return game;
        });
        Together(game => UserDBManager.userFriends.GetFriendStatus(here) == FriendStatus.WaitPlayerConfirmation);
        Wait.For(() => server.Restart());
        Together(_ => !Chat.IsConnected);
        // The message reached nobody, but it is made up for when the two meet again.
        back.Do(game => game.Friends.AcceptFriend(here, "Player 1", 0));
        Together(game => UserDBManager.userFriends.GetFriendStatus(here) == FriendStatus.Confirmed && Record(here).onlineStatus == OnlineStatus.Online);
        Together(_ => players.First.Do(game => UserDBManager.userFriends.GetFriendStatus(away) == FriendStatus.Confirmed));

        void Together(Func<PlayerGame, bool> isDone) => Wait.Until(() => back.Do(isDone), () =>
        {
            players.Step();
            back.Do(game => game.Frames(1));
        }, seconds: 30);
    }

    private static ChatService Chat => App.Instance.Get<ChatService>()!;

    private static string Id(GameThread<PlayerGame> player) => player.Do(game => game.Backend.PlayFabId!);

    private static UserFriendRecord Record(string id) => UserDBManager.userFriends.GetFriendRecord(id, false)!;
}
