using System.Diagnostics;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>The server goes away under a running game, and one comes in its place.</summary>
[Collection(nameof(Alone))]
public sealed class ReturnTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Who_starts_the_program_anew_finds_the_match_that_he_dropped_out_of()
    {
        using var folder = new TestFolder();
        using var others = new OnlinePlayers(server, count: 1);
        var match = others.First.Do(game =>
        {
            game.EnterLobby(server);
            Rooms.ConnectAndJoinRandomRoom((int)SceneIds.BlueprintDeathmatchLevels.BlueprintA, (int)GameModes.Blueprint, static _ => { });
            game.Until(() => Network.Client.CurrentRoom is not null);
            Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["C7"] = (int)GameState.Play });
            return Network.Client.CurrentRoom!.Name;
        });

        using (var game = Play())
        {
            Rooms.ConnectAndJoinRoom("", match, 0, (int)GameModes.Blueprint, static _ => { });
            game.Until(() => Network.Client.CurrentRoom is not null);
        }

        // The player is told once, as soon as there is a way back, and keeps the way back however often the program starts.
        foreach (var (isOffline, isTold) in (ReadOnlySpan<(bool, bool)>)[(true, false), (false, true), (false, false)])
        {
            using var game = new PlayerGame(folder.Root);
            GameSettings.is_offline_mode = isOffline;
            Assert.Equal(isTold, Rooms.TakeLoss());
        }

        using (var game = Play())
        {
            Launcher.StartSearchDeathMatch();
            game.Until(() => Network.Client.CurrentRoom?.Name == match);
            Rooms.LeaveRoom();
        }

        // A player who leaves a match on purpose isn't led back to it.
        using (var game = Play())
        {
            Launcher.StartSearchDeathMatch();
            game.Until(() => Network.Client.CurrentRoom is not null);
            Assert.NotEqual(match, Network.Client.CurrentRoom!.Name);
        }

        PlayerGame Play()
        {
            var game = new PlayerGame(folder.Root, server.Server.BackendAddress);
            game.LogIn();
            game.EnterLobby(server);
            return game;
        }
    }

    [Fact]
    public async Task Nobody_is_led_into_a_match_that_has_ended_with_its_server()
    {
        await server.Restart();
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(static _ =>
        {
            var device = UserDBManager.userDevice.Current;
            (device.lastRoom, device.lastRoomTime) = ("before", DateTime.UtcNow.AddMinutes(-1));
            Assert.False(Rooms.HasWayBack || Rooms.TakeLoss());
            (device.lastRoom, device.lastRoomTime) = ("after", DateTime.UtcNow);
            Assert.True(Rooms.HasWayBack && Rooms.TakeLoss());
        });
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_server_that_is_too_new_says_so_once_and_leaves_the_game_alone()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            var alerts = 0;
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => alerts++);
            var news = Path.Combine(server.Folder, "title.json");
            File.WriteAllText(news, """{"AppVersions": "99.0.0"}""");
            Restart();
            game.Until(() => alerts > 0);
            for (var start = Stopwatch.StartNew(); start.Elapsed.TotalSeconds < 7; Thread.Sleep(5))
                game.World.Step(0.02f);
            Assert.Equal((1, false), (alerts, game.Backend.IsOnline));

            File.Delete(news);
            Restart();
            game.Until(() => game.Backend.IsOnline);
            Assert.Equal(1, alerts);

            void Restart()
            {
                var absence = new TaskCompletionSource();
                var restarting = Task.Run(() => server.Restart(absence.Task));
                game.Until(() => game.World.Module<PlayerBackend>().Client.Presence == BackendPresence.Silent);
                absence.SetResult();
                restarting.GetAwaiter().GetResult();
            }
        });
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void What_a_server_refuses_is_read_in_the_lobby_and_only_while_it_holds()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            var alerts = 0;
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => alerts++);
            var news = Path.Combine(server.Folder, "title.json");

            // The answer comes when he fights already, and after the fight the server would take him.
            File.WriteAllText(news, """{"AppVersions": "99.0.0"}""");
            ProfileState.Current.Doubt();
            game.Until(() => game.Backend.PhotonAuthToken is null);
            Go("BlueprintA");
            game.Until(() => game.Backend.RemoteAppVersion == "99.0.0");
            game.Frames(10);
            File.Delete(news);
            Go("Lobby");
            game.Until(() => game.Backend.IsOnline);
            Assert.Equal(0, alerts);

            // A match takes the notice away before he has read it.
            File.WriteAllText(news, """{"AppVersions": "99.0.0"}""");
            ProfileState.Current.Doubt();
            game.Until(() => alerts == 1);
            Go("BlueprintA");
            game.Frames(300);
            Go("Lobby");
            game.Until(() => alerts == 2);
            File.Delete(news);

            void Go(string scene)
            {
                game.World.LoadScene(scene);
                game.Until(() => game.World.ActiveScene.Name == scene);
            }
        });
    }

    [Theory]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    [InlineData(AlertCloseResult.Positive)]
    [InlineData(AlertCloseResult.Negative)]
    public void A_server_that_comes_back_with_another_certificate_is_the_players_choice(AlertCloseResult choice)
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            var questions = new List<string?>();
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) =>
            {
                var question = (ShowAlertNotificationParams)sent!;
                questions.Add(question.Body);
                question.CloseDelegate!(choice, null);
            });
            var restarting = Task.Run(() => server.Restart(() => File.Delete(Path.Combine(server.Folder, "certificate.pfx"))));
            game.Until(() => questions.Count > 0);
            restarting.GetAwaiter().GetResult();
            Assert.Contains(ServerAddress.Spell(server.Server.Address.Fingerprint), questions[0]);
            if (choice == AlertCloseResult.Positive)
                game.Until(() => game.Backend.IsOnline);
            for (var start = Stopwatch.StartNew(); start.Elapsed.TotalSeconds < 5; Thread.Sleep(5))
                game.World.Step(0.02f);
            Assert.Equal((1, choice == AlertCloseResult.Positive), (questions.Count, game.Backend.IsOnline));
        });
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void Who_loses_his_server_plays_on_alone_and_is_online_again_with_all_he_has_once_another_is_there()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            var toasts = 0;
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, _) => toasts++);

            UserDBManager.user.Current.firstLaunch = true;
            var absence = new TaskCompletionSource();
            var replacing = Task.Run(() => server.Replace(absence.Task));
            game.Until(() => !game.Backend.IsOnline);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 77);
            var money = game.Data.SoftCurrency;
            for (var searches = 0; searches < 2; searches++)
            {
                Launcher.StartSearchDeathMatch();
                game.Until(() => Network.Client is { OfflineMode: true, CurrentRoom: not null });
                Launcher.CancelSearching();
            }
            Assert.Equal(1, toasts);
            Views.CreateDialog(ViewName.LobbyScreen);
            var standing = game.World.Find<LocalLeaderboardInfo>()!;

            absence.SetResult();
            replacing.GetAwaiter().GetResult();
            // Another player has this player's name on the new server.
            using var other = server.Connect();
            TestServer.Ask<LoginAnswer>(other, done => other.LoginWithDevice(TestServer.Device("namesake"), create: true, done));
            TestServer.Ask<Done>(other, done => other.UpdateDisplayName("Player 1", done));
            string? told = null;
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => told = ((ShowAlertNotificationParams)sent!).Body);
            game.Until(() => game.Backend.IsOnline && game.World.Module<PlayerBackend>().MayUpload);
            game.Until(() => told is not null);
            Assert.Contains(game.Data.PlayerName, told);
            game.Until(() => standing.mainObject!.IsActive);
            Launcher.StartSearchDeathMatch();
            game.Until(() => Network.Client is { OfflineMode: false, CurrentRoom: not null });
            Assert.Equal(money, game.Data.SoftCurrency);
            // The lobby greets the player once in a run.
            Assert.True(UserDBManager.user.Current.firstLaunch);
            game.Upload();
        });
    }
}
