using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Match;

/// <summary>A stranger opens a public match and only stays connected. Everybody who searches is led to him first.</summary>
[Collection(nameof(Alone))]
public sealed class DeadEndTests(PatientServer server) : IClassFixture<PatientServer>
{
    private const int NoLevel = 99;

    [Theory]
    [InlineData((int)SceneIds.TeamdeathMatchLevels.Farm, false)]
    [InlineData((int)SceneIds.TeamdeathMatchLevels.Farm, true)]
    [InlineData(NoLevel, false)]
    [InlineData(SceneIds.sceneLobby, false)]
    public void Whoever_searches_plays_all_the_same(int level, bool ends)
    {
        using var players = new OnlinePlayers(server);
        players.Together(game => game.EnterLobby(server));
        using var stranger = new Stranger(server, level, players, welcome: ends ? EndMatch : null);
        players.Together(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => IsPlaying && Network.Client.CurrentRoom!.Players.Count(static player => player.Team >= 0) == 2, patience: 60);
        Assert.Equal(players.First.Do(static _ => Network.Client.CurrentRoom!.Name), players.Second.Do(static _ => Network.Client.CurrentRoom!.Name));
    }

    /// <summary>As many as a search can avoid, and more.</summary>
    [Theory]
    [InlineData(7, true)]
    [InlineData(25, false)]
    public void Nobody_is_led_from_one_dead_end_to_the_next_for_ever(int count, bool findsOthers)
    {
        using var players = new OnlinePlayers(server);
        players.Together(game => game.EnterLobby(server));
        var strangers = Enumerable.Range(0, count).Select(number => new Stranger(server, NoLevel + number, players)).ToList();
        players.Together(static _ => Launcher.StartSearchDeathMatch());
        players.Until(_ => IsPlaying && (!findsOthers || Network.Client.CurrentRoom!.Players.Count(static player => player.Team >= 0) == 2), patience: 60);
        strangers.ForEach(static stranger => stranger.Dispose());
    }

    [Fact]
    public void Whoever_is_left_alone_in_a_closed_room_is_found_by_others()
    {
        using var players = new OnlinePlayers(server);
        players.Together(game => game.EnterLobby(server));
        using (new Stranger(server, (int)SceneIds.TeamdeathMatchLevels.Farm, players, welcome: static client => client.SetRoomOpen(false)))
        {
            players.First.Do(static _ => Launcher.StartSearchDeathMatch());
            players.Until(static _ => !Launcher.IsActiveSearching || Network.Client.CurrentRoom is { IsOpen: false });
        }

        players.Second.Do(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => IsPlaying && Network.Client.CurrentRoom!.Players.Count(static player => player.Team >= 0) == 2, patience: 60);
    }

    /// <summary>Nor into the stranger's next match.</summary>
    [Fact]
    public void Whoever_gives_up_waiting_is_not_led_there_again()
    {
        using var players = new OnlinePlayers(server, 1);
        players.Together(game => game.EnterLobby(server));
        using (new Stranger(server, (int)SceneIds.TeamdeathMatchLevels.Farm, players, loads: true))
            GiveUpWaiting();
        using var again = new Stranger(server, (int)SceneIds.TeamdeathMatchLevels.Farm, players, loads: true);
        players.Together(static _ => Launcher.StartSearchDeathMatch());
        players.Until(static _ => IsPlaying, patience: 60);
        Assert.Equal(1, players.First.Do(static _ => Network.Client.CurrentRoom!.PlayerCount));

        void GiveUpWaiting()
        {
            players.Together(static _ => Launcher.StartSearchDeathMatch());
            players.Until(static _ => GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.SendReady }, patience: 60);
            players.Together(static _ => Rooms.LeaveRoom());
            players.Until(static _ => SceneIds.IsInLobby && Network.Client.State == ClientState.Disconnected, patience: 30);
        }
    }

    private static void EndMatch(RoomClient client) => client.SetRoomProperties(new Dictionary<string, object?> { [RoomCodes.State] = (int)GameState.Finish });

    private static bool IsPlaying => GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned };

    /// <summary>Talks on, so nobody takes him for gone.</summary>
    private sealed class Stranger : IDisposable
    {
        private readonly RoomClient client = new();
        private readonly Action<RoomClient>? welcome;
        private readonly Thread life;
        private volatile bool isOver;

        /// <param name="loads">He says that he loads the level, for ever.</param>
        /// <param name="welcome">What he does as soon as somebody is there.</param>
        public Stranger(PatientServer server, int level, OnlinePlayers players, bool loads = false, Action<RoomClient>? welcome = null)
        {
            this.welcome = welcome;
            client.Connect(new RoomConnection([server.Server.Address], server.LogIn($"stranger {level} {loads}"), players.First.Do(static _ => ApplicationSettings.Instance.appVersionPUN)));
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
            client.IsMessageQueueRunning = !loads;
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
