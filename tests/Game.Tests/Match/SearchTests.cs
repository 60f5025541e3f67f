using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using static Sixfold.Game.Tests.Match.LobbyOf;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Match;

[Collection(nameof(Alone))]
public sealed class SearchTests(PatientServer server) : IClassFixture<PatientServer>
{
    /// <summary>
    /// What happens to the player and the connection, one after the other; whether a search is left; and how often the player is told of a failure.
    /// "room" waits until the player is in one, "start" until the match is about to load, "lost" breaks the connection, "dialog" searches by the
    /// dialog instead of the quick match.
    /// </summary>
    private static readonly (string Orders, bool IsSearching, int Alerts)[] Orders =
    [
        ("cancel", false, 0),
        ("search cancel", false, 0),
        ("search search", true, 0),
        ("search cancel search", true, 0),
        ("search room cancel", false, 0),
        ("search room search", true, 0),
        ("search room cancel search cancel search", true, 0),
        ("search room lost", false, 1),
        ("search room lost search", true, 1),
        ("search room lost cancel", false, 1),
        ("search room start cancel", false, 0),
        ("search room start lost", false, 1),
        ("search room start search", true, 0),
        ("dialog search", true, 0),
        ("search dialog cancel", false, 0),
        ("dialog dialog room cancel", false, 0),
        ("dialog room lost", false, 1),
    ];

    [Fact]
    public void Searches_cancels_and_lost_connections_in_any_order_leave_one_search_or_none()
    {
        var alerts = 0;
        Cases.Run(Orders, static orders => orders.Orders, () => InLobby(_ => App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => alerts++)), (players, expected) => players.First.Do(game =>
        {
            alerts = 0;
            foreach (var order in expected.Orders.Split(' '))
                Do(game, order);
            if (expected.IsSearching)
            {
                Do(game, "room");
                Assert.True(Launcher.IsActiveSearching && Launcher.PlayersInRoom.Count > 0, "nobody searches");
                Do(game, "cancel");
            }
            // Nothing that is left of it may wake up later.
            for (var i = 0; i < 70; i++)
                game.World.Step(0.5f);
            Assert.True(
                !Launcher.IsActiveSearching && Launcher.PlayersInRoom.Count == 0 && Network.Client.State == ClientState.Disconnected
                && Views.GetOpenedDialogByName(ViewName.SearchMatchDialog) is null && Levels.LevelForLoad == SceneIds.sceneLobby,
                $"a search is left, {Network.Client.State}, level {Levels.LevelForLoad}");
            Assert.Equal(expected.Alerts, alerts);
        }));
    }

    /// <summary>
    /// What the player asks for, whether it is played without the server, the level that loads, and whether others could find the room by a random
    /// search.
    /// </summary>
    private static readonly (string Name, Action<Action<int>> Search, bool IsOffline, int Level, bool IsFound)[] Solos =
    [
        ("zombies", static load => Rooms.ConnectAndJoinRandomRoom(8, (int)GameModes.Zombie, load), true, 8, false),
        ("a blueprint", static load => Rooms.ConnectAndJoinRandomBlueprintRoom((int)GameModes.Blueprint, [SceneIds.BlueprintDeathmatchLevels.BlueprintD], load), false, 10, true),
        ("a party", static load => Rooms.CreateLobbyRoom(5, (int)GameModes.Deathmatch, false, load), false, 5, false),
        ("anything without a server", static load => Rooms.ConnectAndJoinRandomRoom(6, (int)GameModes.Deathmatch, load), true, 6, true),
    ];

    [Fact]
    public void Who_needs_nobody_else_starts_at_once() =>
        Cases.Run(Solos, static solo => solo.Name, () => InLobby(), static (players, solo) => players.First.Do(game =>
        {
            GameSettings.is_offline_mode = solo.Name == "anything without a server";
            var loaded = 0;
            solo.Search(found => loaded = found);
            game.Until(() => loaded != 0);
            var room = Network.Client.CurrentRoom!;
            Assert.Equal((solo.Level, solo.IsOffline, solo.IsFound ? 0 : 1), (loaded, Network.Client.OfflineMode, (int)room.Properties["C2"]!));
            Assert.Equal((int)GameState.Loading, room.Properties["C7"]);
        }));

    [Fact]
    public void Three_matches_in_a_row_are_played_on_three_maps_and_never_two_on_one()
    {
        using var players = new OnlinePlayers(server, count: 1);
        var maps = players.First.Do(_ => Enumerable.Range(0, 30).Select(_ => Rooms.ConnectAndJoinRandomRoom((int)GameModes.Deathmatch, null)).ToList());
        Assert.Equal(3, maps.Take(3).Distinct().Count());
        Assert.All(maps.Zip(maps.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void Players_who_search_meet_in_one_level_and_whoever_is_cut_off_finds_it_again()
    {
        using var players = new OnlinePlayers(server);
        foreach (var player in players.All)
            player.Do(game =>
            {
                game.EnterLobby(server);
                Launcher.StartSearchDeathMatch();
            });
        players.Until(_ => Levels.LevelForLoad != SceneIds.sceneLobby, speed: 3, patience: 40);
        var (room, level) = players.First.Do(_ => (Network.Client.CurrentRoom!.Name, Levels.LevelForLoad));
        Assert.Equal((room, level), players.Second.Do(_ => (Network.Client.CurrentRoom!.Name, Levels.LevelForLoad)));
        Assert.True(Enum.IsDefined((SceneIds.TeamdeathMatchLevels)level) && level > 0);
        var seen = players.First.Do(_ => Network.Client.CurrentRoom!.Players.Select(player => $"{player.Properties["NN"]} {((int[])player.Properties["WU"]!).Length}"));
        Assert.Equal(["Player 1 8", "Player 2 8"], seen.Order());

        players.Until(game => game.World.ActiveScene.Index == level, patience: 40);
        players.First.Do(_ => Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["C7"] = (int)GameState.Play }));
        var told = 0;
        players.Second.Do(game =>
        {
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => told++);
            CutOff(game);
        });
        players.Until(game => game.World.ActiveScene.Index == level || (game.World.ActiveScene.Name == "Lobby" && Rooms.HasToken && told == 1), patience: 40);
        // It is told only once, however often the player comes to the lobby.
        players.Second.Do(_ =>
        {
            var views = App.Instance.Get<DialogsService>()!;
            views.CloseDialogByName(ViewName.LobbyScreen, instant: true);
            views.CreateDialog(ViewName.LobbyScreen);
        });
        players.Step();
        Assert.Equal(1, told);
        players.Second.Do(_ =>
        {
            // As if a party or a friend had brought him into the match. Then no search is to begin by itself afterwards.
            Launcher.ForgetQuickMatch();
            Launcher.StartSearchDeathMatch();
        });
        players.Until(_ => Network.Client.CurrentRoom?.Name == room && Levels.LevelForLoad == level, speed: 3, patience: 40);
        Assert.Equal((true, false), (players.First.Do(_ => Launcher.IsMatchStartedFromSearch), players.Second.Do(_ => Launcher.IsMatchStartedFromSearch)));

        players.Second.Do(_ => Rooms.LeaveRoom());
        players.Until(game => Network.Client.CurrentRoom is not null || (game.World.ActiveScene.Name == "Lobby" && !Rooms.HasToken), patience: 40);

        // He has left for good, and isn't led back into what he has had enough of.
        players.Second.Do(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => Network.Client.CurrentRoom is not null, speed: 3, patience: 40);
        Assert.NotEqual(room, players.Second.Do(static _ => Network.Client.CurrentRoom!.Name));
    }

    /// <summary>The other player still reads the result in the room, or leaves while the first loads the level again, or has left before.</summary>
    [Theory]
    [Provokes("OnMasterClientSwitched")]
    [InlineData("stays")]
    [InlineData("leaves")]
    [InlineData("has left")]
    public void Who_is_cut_off_over_the_end_finds_his_result_once_or_reads_that_he_missed_it(string other)
    {
        using var players = new OnlinePlayers(server, 2, MatchGame.Seconds(600));
        players.Together(game =>
        {
            game.EnterLobby(server);
            Launcher.StartSearchDeathMatch();
        });
        players.Until(static _ => MatchGame.IsFull, speed: 3, patience: 60);
        players.Second.Do(CutOff);
        players.Until(static _ => SceneIds.IsInLobby || (GameModeManager.CurrentGameMode is not null && Network.Client.IsMasterClient), patience: 40);
        players.First.Do(static _ => MatchGame.Mode.GameEnd());
        players.Until(static game => SceneIds.IsInLobby || game.Data.GamePlayCount == 1);
        if (other == "has left")
            LeaveFirst();

        var told = new List<string?>();
        players.Second.Do(_ =>
        {
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told.Add((sent as ShowNotificationParams)?.Title));
            Launcher.StartSearchDeathMatch();
        });
        if (other == "leaves")
        {
            players.Until(static _ => Network.Client.CurrentRoom is not null, speed: 3, patience: 40);
            LeaveFirst();
        }
        players.Until(game => game.Data.GamePlayCount == 1 || told.Count > 0, speed: 3, patience: 60);
        Assert.Equal(other == "stays" ? [] : ["Last match over"], told);
        players.Second.Do(game => Assert.Equal((other == "stays" ? 1 : 0, other == "has left"), (game.Data.GamePlayCount, Rooms.HasToken)));

        void LeaveFirst()
        {
            players.First.Do(static _ => Rooms.LeaveRoom());
            players.Until(game => game.Data.GamePlayCount == 0 || SceneIds.IsInLobby, patience: 40);
        }
    }

    [Fact]
    public void Nothing_calls_a_player_away_once_the_level_loads()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            Launcher.StartSearchDeathMatch();
        });
        players.Until(static _ => Network.Client.CurrentRoom is not null, patience: 40);
        players.First.Do(static _ =>
        {
            Assert.False(Rooms.IsInMatch);
            App.Instance.Get<ILevelLoaderService>()!.LoadLevel((int)SceneIds.TeamdeathMatchLevels.Farm, false);
            Assert.True(SceneIds.IsInLobby && Rooms.IsInMatch);
            App.Instance.Get<IFriendService>()!.JoinFriendGame("friend");
            Assert.Equal(ClientState.InRoom, Network.Client.State);
        });
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(5, false)]
    // The clock was set back.
    [InlineData(-60, true)]
    public void Who_was_stopped_in_a_match_reads_at_his_next_that_the_old_one_is_over_unless_that_was_long_ago(int minutes, bool isNews)
    {
        using var players = new OnlinePlayers(server, count: 1);
        var told = new List<string?>();
        players.First.Do(game =>
        {
            (UserDBManager.userDevice.Current.lastRoom, UserDBManager.userDevice.Current.lastRoomTime) = ("gone", DateTime.UtcNow.AddMinutes(-minutes));
            Assert.Equal(isNews, Rooms.TakeLoss());
            Assert.True(UserDBManager.userDevice.Current.lastRoomTime <= DateTime.UtcNow);
            game.EnterLobby(server);
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told.Add((sent as ShowNotificationParams)?.Title));
            Launcher.StartSearchDeathMatch();
        });
        players.Until(static _ => Network.Client.CurrentRoom is not null, patience: 40);
        Assert.Equal(isNews ? ["Last match over"] : [], told);
    }

    [Theory]
    [InlineData(DisconnectCause.Lost, "fight", true, "You dropped out of the match")]
    // He was alone, and his level still loaded.
    [InlineData(DisconnectCause.Lost, "", false, "As long as you aren’t connected to the server, you play against bots.")]
    [InlineData(DisconnectCause.ServerStopped, "fight", false, "As long as you aren’t connected to the server, you play against bots.")]
    public void Who_loses_the_server_in_a_fight_waits_for_it_only_if_his_match_may_still_run(DisconnectCause cause, string match, bool waits, string reason)
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            (UserDBManager.userDevice.Current.lastRoom, UserDBManager.userDevice.Current.lastRoomTime) = (match, DateTime.UtcNow);
            game.World.LoadScene("BlueprintA");
            game.Until(() => game.World.ActiveScene.Name == "BlueprintA");
            var told = new List<string?>();
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => told.Add((sent as ShowAlertNotificationParams) is { } alert ? $"{alert.Title}: {alert.Body}" : null));
            App.Instance.Get<NetService>()!.OnDisconnected(cause);
            game.Until(() => told.Count > 0);
            Assert.StartsWith($"Match interrupted: {reason}", Assert.Single(told));
            Assert.Equal(waits, Rooms.HasWayBack);
        });
    }

    /// <summary>
    /// The state of a match that another player fights with bots, whether it still takes players in, and whether the next search leads there.
    /// </summary>
    private static readonly (GameState State, bool IsOpen, bool Meets)[] Firsts =
    [
        (GameState.Prepare, true, true),
        (GameState.Loading, true, true),
        (GameState.Play, true, true),
        (GameState.Play, false, false),
        (GameState.Finish, true, false),
    ];

    [Fact]
    public void Two_who_search_meet_also_when_the_first_has_begun_without_the_other()
    {
        Cases.Run(Firsts, static first => $"{first.State}, {(first.IsOpen ? "open" : "closed")}", () => InLobby(count: 2), static (players, first) =>
        {
            var (state, isOpen, meets) = first;
            var room = players.First.Do(game => Search(game));
            players.First.Do(game =>
            {
                if (state == GameState.Finish)
                {
                    Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["C7"] = (int)GameState.Play });
                    Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["C6"] = 1f });
                }
                Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["C2"] = isOpen ? 0 : 1, ["C7"] = (int)state });
                game.Until(() => Network.Client.CurrentRoom?.Properties["C7"] is { } told && (GameState)told == state);
            });
            Assert.Equal(meets, players.Second.Do(game => Search(game)) == room);
            foreach (var player in players.All)
                player.Do(_ => Rooms.CancelSearching());
            // Until the server has heard of it, the room is still there.
            players.Until(_ => Network.Client.State == ClientState.Disconnected);
            players.Step();
        });

        static string Search(PlayerGame game)
        {
            Rooms.ConnectAndJoinRandomRoom((int)GameModes.Deathmatch, static _ => { });
            game.Until(() => Network.Client.CurrentRoom is not null);
            return Network.Client.CurrentRoom!.Name;
        }
    }

    /// <summary>A blueprint match begins at once, with bots in the places of later players.</summary>
    [Fact]
    public void Who_chooses_a_map_meets_those_who_play_it_and_else_those_who_play_another()
    {
        using var players = new OnlinePlayers(server, count: 3);
        players.Together(game => game.EnterLobby(server));
        var other = Search(players.First, SceneIds.BlueprintDeathmatchLevels.BlueprintA, opensRoom: true);
        var wanted = Search(players.Second, SceneIds.BlueprintDeathmatchLevels.BlueprintD, opensRoom: true);
        Assert.Equal(wanted, Search(players.All[2], SceneIds.BlueprintDeathmatchLevels.BlueprintD));
        Assert.Contains(Search(players.All[2], SceneIds.BlueprintDeathmatchLevels.BlueprintB), new[] { wanted, other });

        static string Search(GameThread<PlayerGame> player, SceneIds.BlueprintDeathmatchLevels map, bool opensRoom = false) => player.Do(game =>
        {
            Rooms.FirstCreate = opensRoom;
            Rooms.ConnectAndJoinRandomBlueprintRoom((int)GameModes.Blueprint, [map], static _ => { });
            game.Until(() => Network.Client.CurrentRoom is not null);
            return Network.Client.CurrentRoom!.Name;
        });
    }

    [Theory]
    [InlineData(GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Subwaystation, "Subwaystation")]
    [InlineData(GameModes.Blueprint, (int)SceneIds.BlueprintDeathmatchLevels.BlueprintB, "BlueprintB")]
    public void A_search_for_one_map_shows_no_other(GameModes mode, int map, string picture)
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            var search = new SearchMatchData(mode, map);
            (mode == GameModes.Blueprint ? search with { Level = 0, Blueprints = [(SceneIds.BlueprintDeathmatchLevels)map] } : search).Show();
            var dialog = game.World.Find<SearchMatchDialog>()!;
            for (var i = 0; i < 3; i++)
            {
                Assert.Equal([picture], dialog.map_screens.Concat(dialog._blueprint_map_screens).Where(static screen => screen.IsActive).Select(static screen => screen.Name));
                game.Frames(20);
            }
            Launcher.CancelSearching();
        });
    }

    [Fact]
    public void Whoever_is_left_behind_by_the_master_starts_the_match_himself()
    {
        using var players = new OnlinePlayers(server);
        foreach (var player in players.All)
        {
            player.Do(game => game.EnterLobby(server));
            player.Do(_ => Launcher.StartSearchDeathMatch());
            players.Until(_ => Network.Client.CurrentRoom is not null || !Launcher.IsActiveSearching, speed: 3, patience: 40);
        }
        players.Until(_ => Network.Client.CurrentRoom?.Properties["C7"] is (int)GameState.Loading);
        players.First.Do(_ => Launcher.CancelSearching());
        players.Until(_ => Network.Client.CurrentRoom is null || Network.Client.IsMasterClient);
        players.Until(_ => !Launcher.IsActiveSearching, speed: 3, patience: 40);
        Assert.Equal([false, true], players.All.Select(player => player.Do(_ => Launcher.IsMatchStartedFromSearch)));
        Assert.True(players.Second.Do(_ => Launcher.CurrentTimeout.CurrentValue) > 0, "He waited for the end of the countdown.");
    }

    /// <summary>Whether the newcomer names a friend, and whether the two then fight in one team. A made-up friend counts for nothing.</summary>
    private static readonly (bool IsFriend, bool IsBeside)[] Followers = [(false, false), (true, true), (true, true), (true, false)];

    [Fact]
    public void Who_follows_a_friend_fights_at_his_side_until_no_bot_is_left_there()
    {
        using var players = new OnlinePlayers(server, Followers.Length + 1, MatchGame.Seconds(600));
        players.MeetInChat();
        players.Together(game => game.EnterLobby(server));
        var ids = players.All.Select(player => player.Do(static game => game.Backend.PlayFabId!)).ToArray();
        players.First.Do(game =>
        {
            foreach (var id in ids.Skip(1))
                game.Friends.AddFriend(id, FriendStatus.Confirmed, "", 0, true);
            Rooms.FirstCreate = true;
            Rooms.ConnectAndJoinRandomRoom((int)GameModes.Deathmatch, null);
            game.Until(() => Network.Client.CurrentRoom is not null);
            Rooms.SetWaitingComplete();
        });
        AwaitEveryoneUpTo(0);
        var (room, level) = players.First.Do(static _ => (Network.Client.CurrentRoom!.Name, Levels.LevelForLoad));

        for (var i = 1; i < ids.Length; i++)
        {
            var (isFriend, isBeside) = Followers[i - 1];
            var (friends, foes) = Teams();
            players.All[i].Do(_ =>
            {
                if (isFriend)
                    App.Instance.Get<IFriendService>()!.JoinFriendGame(ids[0]);
                else
                    Rooms.ConnectAndJoinRoom("", room, level, (int)GameModes.Deathmatch, null, "nobody");
            });
            AwaitEveryoneUpTo(i);
            var (friendsNow, foesNow) = Teams();
            Assert.True((isBeside ? friendsNow : foesNow).Contains(ids[i]), $"Player {i + 1} is in the wrong team.");
            // The other team has lost nobody.
            Assert.Equal(isBeside ? foes : friends, isBeside ? foesNow : friendsNow);
        }

        void AwaitEveryoneUpTo(int last) => players.Until(
            game => Array.IndexOf(ids, game.Backend.PlayFabId) > last
                || (MatchGame.IsFull && MatchGame.Mode.GetPlayerGameInfoByPlayfabId(ids[last]) is not null),
            speed: 3,
            patience: 40);

        (string[] Friends, string[] Foes) Teams() => players.First.Do(static _ =>
        {
            var own = MatchGame.Mode.GetOwnerPlayer()!.team;
            return (Members(own), Members(1 - own));
        });

        static string[] Members(int team) => [.. MatchGame.Mode.GetTeamMembers(team).Select(static info => info.playfabId ?? info.name!).Order()];
    }

    /// <summary>Ways into a match, all of which clear the lobby for it.</summary>
    private static readonly (string Name, Action Search)[] Ways =
    [
        ("quick match", static () => App.Instance.Dispatch(NotificationType.LobbyScreenStartSearchingMatch)),
        ("chosen map", static () => new SearchMatchData(GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Bank).Show()),
    ];

    [Fact]
    public void Who_loses_the_server_on_his_way_into_a_match_stands_in_a_whole_lobby_and_reads_why() => TurnBack(game =>
    {
        CutOff(game);
        game.Until(static () => IsSeen(ViewName.AlertDialog));
        game.Frames(100);
        Assert.True(IsSeen(ViewName.AlertDialog));
        Views.CloseDialogByName(ViewName.AlertDialog, instant: true);
    });

    [Fact]
    public void Who_goes_to_friends_instead_of_the_match_that_was_found_stands_in_a_whole_lobby() => TurnBack(static game =>
    {
        Rooms.StopSearch();
        game.Until(static () => !IsSeen(ViewName.SearchMatchDialog));
        game.Frames(100);
    });

    /// <summary>Goes each way into a match until the lobby has made room for it, and then back.</summary>
    private void TurnBack(Action<PlayerGame> turn) => Cases.Run(Ways, static way => way.Name, () => InLobby(), (players, way) => players.First.Do(game =>
    {
        game.Until(static () => IsSeen(ViewName.MainMenuWidget) && IsSeen(ViewName.LobbyScreen));
        way.Search();
        game.Until(static () =>
        {
            if (Network.Client.CurrentRoom is not null)
                Rooms.SetWaitingComplete();
            return Network.Client.CurrentRoom is not null && IsSeen(ViewName.SearchMatchDialog);
        });
        turn(game);
        Assert.True(IsSeen(ViewName.MainMenuWidget) && IsSeen(ViewName.LobbyScreen) && !IsSeen(ViewName.SearchMatchDialog));
        Assert.True(!Launcher.IsActiveSearching && !Rooms.IsUndisturbed);
    }));

    private static bool IsSeen(ViewName view) => Views.GetOpenedDialogByName(view) is BaseViewController { IsDestroyed: false, Owner.IsActiveInHierarchy: true };

    private OnlinePlayers InLobby(Action<PlayerGame>? andThen = null, int count = 1)
    {
        var players = new OnlinePlayers(server, count);
        players.Together(game =>
        {
            game.EnterLobby(server);
            andThen?.Invoke(game);
        });
        return players;
    }

    private void Do(PlayerGame game, string order)
    {
        switch (order)
        {
            case "search":
                Launcher.StartSearchDeathMatch();
                break;
            case "dialog":
                new SearchMatchData(GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Bank).Show();
                break;
            case "cancel":
                Launcher.CancelSearching();
                break;
            case "room":
                game.Until(() => Network.Client.State == ClientState.InRoom);
                break;
            case "start":
                Rooms.SetWaitingComplete();
                game.Until(() => Network.Client.CurrentRoom?.Properties["C7"] is (int)GameState.Loading);
                break;
            case "lost":
                CutOff(game);
                break;
        }
    }

    /// <summary>The server lets each player in once: whoever comes later ends the connection of the first.</summary>
    private void CutOff(PlayerGame game)
    {
        using var other = new RoomClient();
        other.Connect(new RoomConnection([server.Server.Address], new Credentials(game.Backend.PlayFabId!, game.Backend.PhotonAuthToken!), ApplicationVersion));
        Wait.Until(() => Network.Client.CurrentRoom is null, () =>
        {
            other.Poll();
            // However long the server takes, no countdown ends meanwhile.
            game.World.Step(0.001f);
        });
    }

    private static string ApplicationVersion => ApplicationSettings.Instance.appVersionPUN;
}
