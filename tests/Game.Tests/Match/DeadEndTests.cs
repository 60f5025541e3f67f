using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Match;

/// <summary>A stranger opens a public match and only stays connected. Everybody who searches is led to him first.</summary>
[Collection(nameof(Alone))]
public sealed class DeadEndTests(StrictServer server) : IClassFixture<StrictServer>
{
    private const int NoLevel = 99;

    [Fact]
    public void Nobody_is_led_into_rooms_without_a_map()
    {
        using var players = new OnlinePlayers(server);
        players.Together(game => game.EnterLobby(server));
        var strangers = Enumerable.Range(NoLevel, 25).Append(SceneIds.sceneLobby).Select(level => new Stranger(server, level, players)).ToList();
        players.Together(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => IsPlaying && Network.Client.CurrentRoom!.Players.Count(static player => player.Team >= 0) == 2, patience: 60);
        strangers.ForEach(static stranger => stranger.Dispose());
    }

    /// <summary>The stranger has told the server that the match runs and that the player has a place in it.</summary>
    [Fact]
    public void Whoever_stands_in_no_fight_leaves_and_fights_bots_next()
    {
        using var players = new OnlinePlayers(server, 1);
        players.Together(game => game.EnterLobby(server));
        using var stranger = new Stranger(server, (int)SceneIds.TeamdeathMatchLevels.Farm, players, welcome: static client =>
        {
            SetState(client, GameState.Play);
            client.SetRoomProperties(new Dictionary<string, object?> { [RoomCodes.StartTime] = 1f });
            client.SetRoomProperties(new Dictionary<string, object?> { [$"{RoomCodes.Team}2"] = 0 });
        });
        players.Together(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => GameModeManager.CurrentGameMode is not null, patience: 60);
        players.Until(static game => game.World.Find<LobbyScreen>() is not null && Network.Client.State == ClientState.Disconnected, patience: 60);

        // He is told why only bots come, but not where nobody else ever does.
        var told = 0;
        players.First.Do(_ =>
        {
            var reason = App.Instance.Get<ILocaleService>()!.GetString("ids_strangers_away");
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told += sent is ShowNotificationParams { Body: var body } && body == reason ? 1 : 0);
            Rooms.ConnectAndJoinRandomRoom((int)SceneIds.TeamdeathMatchLevels.Farm, (int)GameModes.Zombie, null);
            Rooms.CancelSearching();
            Assert.Equal(0, told);
        });
        players.Together(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => IsPlaying && Network.Client.OfflineMode, patience: 60);
        Assert.Equal(1, told);
    }

    /// <summary>What the records of a false master can say of who stands where.</summary>
    private static readonly Action<TeamDeathmatchGameMode, PlayerGameInfo>[] Lies =
    [
        static (mode, own) => mode.playerGameInfos.ForEach(info => info.photonViewId = own.photonViewId),
        static (mode, own) => mode.playerGameInfos.ForEach(info => info.photonViewId = info == own ? own.photonViewId : mode.View!.ViewID),
        static (mode, own) => own.photonViewId = mode.playerGameInfos.Find(info => info.team != own.team)!.photonViewId,
    ];

    [Fact]
    public void Whoever_fights_only_on_paper_leaves()
    {
        using var players = new OnlinePlayers(server, Lies.Length);
        players.Together(game =>
        {
            game.EnterLobby(server);
            Rooms.FirstCreate = true;
            Launcher.StartSearchDeathMatch();
        });
        players.Until(static _ => IsPlaying && MatchGame.IsFull, patience: 60);
        players.Until(game =>
        {
            if (GameModeManager.CurrentGameMode is TeamDeathmatchGameMode mode && mode.GetOwnerPlayer() is { } own)
                Lies[int.Parse(game.Data.PlayerName[^1..], CultureInfo.InvariantCulture) - 1](mode, own);
            return game.World.Find<LobbyScreen>() is not null;
        }, patience: 40);
    }

    /// <summary>Its first frames on a map take long, and nobody else is there to be waited for.</summary>
    [Fact]
    public void A_slow_program_gets_into_its_match()
    {
        using var players = new OnlinePlayers(server, 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            Launcher.StartSearchDeathMatch();
        });
        players.Until(static _ => GameModeManager.CurrentGameMode is not null, patience: 60);
        players.First.Do(static game =>
        {
            for (var frame = 0; frame < 20 && !IsPlaying; frame++, Thread.Sleep(50))
                game.World.Step(1);
            Assert.True(IsPlaying);
        });
    }

    private static void SetState(RoomClient client, GameState state) => client.SetRoomProperties(new Dictionary<string, object?> { [RoomCodes.State] = (int)state });

    private static bool IsPlaying => GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned };

    /// <summary>Talks on, so nobody takes him for gone.</summary>
    private sealed class Stranger : IDisposable
    {
        private readonly RoomClient client = new();
        private readonly Action<RoomClient>? welcome;
        private readonly Thread life;
        private volatile bool isOver;

        /// <param name="welcome">What he does as soon as somebody is there.</param>
        public Stranger(StrictServer server, int level, OnlinePlayers players, Action<RoomClient>? welcome = null)
        {
            this.welcome = welcome;
            client.Connect(new RoomConnection([server.Server.Address], server.LogIn($"stranger {level}"), players.First.Do(static _ => ApplicationSettings.Instance.appVersionPUN)));
            Sixfold.Server.Tests.Wait.Until(() => client.IsReadyToJoin, client.Poll);
            var properties = new Dictionary<string, object?>
            {
                [RoomCodes.Level] = level,
                [RoomCodes.Mode] = (int)GameModes.Deathmatch,
                [RoomCodes.IsClosed] = 0,
                [RoomCodes.Token] = $"{level}",
                [RoomCodes.StartTime] = 0f,
                [RoomCodes.State] = (int)GameState.Prepare,
            };
            client.CreateRoom(new RoomOptions { LobbyProperties = [.. properties.Keys], Properties = properties });
            Sixfold.Server.Tests.Wait.Until(() => client.CurrentRoom is not null, client.Poll);
            life = new Thread(Live);
            life.Start();
        }

        public void Dispose()
        {
            isOver = true;
            life.Join();
            client.Dispose();
        }

        private void Live()
        {
            for (; !isOver; Thread.Sleep(100))
            {
                client.Poll();
                client.RaiseEvent(1);
                if (client.CurrentRoom is { PlayerCount: > 1 })
                    welcome?.Invoke(client);
            }
        }
    }
}
