using System.Diagnostics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Rehearsal;

/// <summary>Plays whole matches without a window, faster than they last: five bots, and a player whom a bot's tree steers.</summary>
public static class Rehearsal
{
    private const float Frame = 1 / 30f;

    /// <param name="scene">A level, such as "Farm".</param>
    /// <param name="matches">How many, one after the other.</param>
    /// <param name="seed">The same gives the same chances.</param>
    public static IEnumerable<MatchReport> Play(string scene, int matches, int seed = 1)
    {
        for (var i = 0; i < matches; i++)
            yield return PlayOne(scene, seed + i);
    }

    private static MatchReport PlayOne(string scene, int seed)
    {
        var report = new MatchReport();
        var clock = Stopwatch.StartNew();
        var data = Directory.CreateTempSubdirectory("sixfold-rehearsal").FullName;
        using (Log.Listen(entry =>
        {
            if (entry.Level == LogLevel.Error)
                report.Errors.Add(entry.Text + Environment.NewLine + string.Join(Environment.NewLine, (entry.Stack ?? "").Split((char)10).Take(4)));
        }))
        {
            using var world = new World(new WorldOptions { DataFolder = data });
            StartServices(world);
            URandom.Init(seed);
            foreach (var stream in (MyRandom[])[URandom.core, URandom.gameplay, URandom.weapon])
                stream.seed = seed;
            EnterRoom(world);
            world.LoadScene(scene);
            Run(world, report);
        }
        Directory.Delete(data, recursive: true);
        report.Duration = clock.Elapsed.TotalSeconds;
        return report;
    }

    private static void StartServices(World world)
    {
        world.Keep(world.Content.Load<SceneObject>("Settings")!.Copy());
        App.Initialize(boots: false);
        for (var i = 0; i < 200 && App.Instance.Get<PlayFabService>()?.GetStatus() != ServiceStatus.Running; i++)
            world.Step(Frame);
        DBManager.Init(null, false).MoveNext();
    }

    private static void EnterRoom(World world)
    {
        Network.Client.OfflineMode = true;
        Network.Client.CreateRoom(new RoomOptions { Properties = new Dictionary<string, object?> { ["C0"] = 0, ["C1"] = (int)GameModes.Deathmatch, ["C4"] = 1 } });
        for (var i = 0; i < 100 && Network.Client.CurrentRoom is null; i++)
            world.Step(Frame);
        Network.Client.SetPlayerProperties(new Dictionary<string, object?> { ["NN"] = "Player", ["RN"] = 1, ["WU"] = new[] { 15, 21, 0, 0, 0, 24, 0, 0 }, ["WGU"] = new[] { 6, 0 } });
    }

    private static void Run(World world, MatchReport report)
    {
        var mode = default(BaseGameMode);
        var isSteered = false;
        for (var i = 0; i < 200 / Frame; i++)
        {
            world.Step(Frame);
            if ((mode ??= GameModeManager.CurrentGameMode) is not { } match)
                continue;
            if (match.CurrentGameState == GameState.Finish)
                break;
            foreach (var info in match.playerGameInfos)
            {
                if (info.GetPhotonView()?.Owner is not { } fighter || fighter.Get<Witness>() is not null || fighter.Get<Health>() is not { MaxHealthValue: > 0 })
                    continue;
                fighter.Add<Witness>().Watch(report);
                if (!info.IsBot && !isSteered)
                    Autopilot.Steer(fighter, "Trees/Bot");
                isSteered |= !info.IsBot;
            }
            report.Points = match.TeamPoints;
        }
        foreach (var zone in world.FindAllByTag("BattleZone"))
        {
            var place = zone.Transform.Position;
            report.Zones[zone.Name] = (place, report.Hits.Count(hit => System.Numerics.Vector3.Distance(hit.To, place) < 10));
        }
    }
}
