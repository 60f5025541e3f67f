using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Data;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Match;

/// <summary>Players who go through team deathmatches together, without the search before them.</summary>
internal sealed class MatchGame(TestServer server, int count, params (string Path, string Text)[] files) : IDisposable
{
    /// <summary>Characters that only exist: the test itself tells who kills whom.</summary>
    public static readonly (string, string)[] Dummies =
    [
        ("Characters/Match/Player.xml", "<Object name='Player' layer='Player'><PhotonView/><PoolableObjectAddon/></Object>"),
        ("Characters/Match/Bot.xml", "<Object name='Bot' layer='Player'><PhotonView/><PoolableObjectAddon/></Object>"),
    ];

    public OnlinePlayers Players { get; } = new(server, count, files);

    /// <summary>On which the players reach the server.</summary>
    public ServerAddress Way { get; init; } = server.Server.Address;

    public static TeamDeathmatchGameMode Mode => (TeamDeathmatchGameMode)GameModeManager.CurrentGameMode!;

    public static bool IsFull => GameModeManager.CurrentGameMode is TeamDeathmatchGameMode { IsClockRunning: true } mode
        && mode.playerGameInfos.Count == 6 && mode.playerGameInfos.TrueForAll(info => info.GetPhotonView() is not null);

    /// <summary>The game's own settings, but with matches of this length.</summary>
    /// <param name="seconds">For the match.</param>
    /// <param name="respawnTime">0 where the match runs faster than the server's clock, by which the others judge who returns too early.</param>
    public static (string, string) Seconds(int seconds, int respawnTime = 3)
    {
        const string path = "Settings/GameSettings.xml";
        var text = File.ReadAllText(Path.Combine(Repository.Root, "content", path));
        return (path, text.Replace("<GameSettings ", $"<GameSettings GamePlayDuration=\"{seconds}\" RespawnTime=\"{respawnTime}\" ", StringComparison.Ordinal));
    }

    /// <summary>The first of the players opens a room, the others follow. Ends when everyone sees six characters.</summary>
    /// <param name="room">Its name.</param>
    /// <param name="way">The first player's way to the server, if it is another than the others'.</param>
    public void Begin(string room, ServerAddress? way = null)
    {
        Open(room, way);
        foreach (var other in Players.All.Skip(1))
            Join(other, room);
        foreach (var player in Players.All)
            player.Do(static _ => LoadLevel());
        Players.Until(_ => IsFull, speed: 4, patience: 60);
    }

    /// <summary>Only the first player is there.</summary>
    public void Open(string room, ServerAddress? way = null, GameModes mode = GameModes.Deathmatch)
    {
        Players.First.Do(game => Connect(game, way));
        Players.Until(_ => Network.Client.State is ClientState.ConnectedToMaster or ClientState.Disconnected);
        Players.First.Do(_ => Network.Client.CreateRoom(new RoomOptions
        {
            Name = room,
            Properties = new Dictionary<string, object?> { ["C0"] = 4, ["C1"] = (int)mode, ["C2"] = 0, ["C3"] = room, ["C4"] = 1, ["C5"] = 0, ["C6"] = 0f, ["C7"] = (int)GameState.Loading },
        }));
        Players.Until(_ => Network.Client.State is ClientState.InRoom or ClientState.Disconnected);
    }

    public void Join(GameThread<PlayerGame> player, string room)
    {
        player.Do(game => Connect(game, null));
        Players.Until(_ => Network.Client.State != ClientState.Connecting);
        player.Do(_ => Network.Client.JoinRoom(room));
        Players.Until(_ => Network.Client.State != ClientState.Joining);
    }

    public static void LoadLevel() => App.Instance.Get<LevelLoaderService>()!.LoadLevel(4, true);

    /// <summary>Everyone sees the same death, as the victim's own client would tell it.</summary>
    /// <param name="killer">Record id.</param>
    /// <param name="victim">Record id.</param>
    /// <param name="weapon">Its upgrade's id.</param>
    /// <param name="helpers">Record ids of who hurt the victim before.</param>
    public void Kill(int killer, int victim, int weapon = 1, params int[] helpers)
    {
        foreach (var player in Players.All)
            player.Do(_ => Mode.KillReport(Character(killer), [.. helpers.Select(Character)], Character(victim)!, weapon, isHeadshot: false));
        Players.Step();
        Players.Step();

        static SceneObject? Character(int id) => Mode.GetPlayerGameInfoById(id)?.GetPhotonView()?.Owner;
    }

    /// <summary>What each player is told at the end, from the moment in which his result opens; null before.</summary>
    public Result?[] Results { get; private set; } = [];

    /// <summary>What each player sees of everyone, by record id; nothing outside a match.</summary>
    public List<Standing[]> Standings() => [.. Players.All.Select(player => player.Do(static _ => Read(GameModeManager.CurrentGameMode?.playerGameInfos ?? [])))];

    /// <summary>Fills <see cref="Results"/>.</summary>
    public void ListenForResults()
    {
        Results = new Result?[Players.All.Count];
        for (var i = 0; i < Results.Length; i++)
        {
            var place = i;
            Players.All[i].Do(_ => App.Instance.Subscribe(NotificationType.ShowView, (_, sent) =>
            {
                if (sent is ShowViewNotificationParams { Data: OpenGameInfoScreenParams(GameInfoScreen.TypeOpen.FinalResult, TeamDeathMatchModeResult result) })
                    Results[place] = new Result(Network.Client.LocalPlayer.ActorNumber, [.. result.TeamPoints], Read(result.PlayersInfos));
            }));
        }
    }

    public void Dispose() => Players.Dispose();

    private static Standing[] Read(IReadOnlyList<PlayerGameInfo> all) => [.. all.OrderBy(info => info.id)
        .Select(info => new Standing(info.id, info.team, info.name!, info.killCount, info.deathCount, info.assistKillCount, info.leagueScores))];

    private void Connect(PlayerGame game, ServerAddress? way)
    {
        if (game.World.Find<ViewsContainer>() is null)
            game.World.LayViews();
        App.Instance.Get<NetService>()!.SetPlayerProperties();
        Network.Client.Connect(new RoomConnection([way ?? Way], new Credentials(game.Backend.PlayFabId!, game.Backend.PhotonAuthToken!), "1"));
    }

    internal sealed record Result(int OwnId, int[] Points, Standing[] Standings);

    internal readonly record struct Standing(int Id, int Team, string Name, int Kills, int Deaths, int Assists, int League);
}
