using System.Diagnostics;
using Sixfold.Game.Combat;
using Sixfold.Game.Match;
using Sixfold.Online;
using Sixfold.Rehearsal;
using Sixfold.Server.Tests;

namespace Sixfold.Bench;

/// <summary>What two players with four bots send and receive in a match, packets' headers included. The first controls the bots.</summary>
public sealed class TrafficFigures : IFigure
{
    private const double Seconds = 20;

    /// <summary>Of IP and UDP.</summary>
    private const int Header = 28;

    public string Name => "traffic";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        var bytes = new long[2];
        var ready = new CountdownEvent(2);
        var isOver = false;
        var lines = bytes.Select((_, i) => new BadNetwork(server.Port) { Eavesdropper = packet => Interlocked.Add(ref bytes[i], packet.Length + Header) }).ToArray();
        var players = lines.Select((line, i) => new Thread(() => Play(server, line.Address, i, ready, () => isOver))).ToArray();
        foreach (var player in players)
            player.Start();

        ready.Wait();
        Thread.Sleep(TimeSpan.FromSeconds(5));
        var before = bytes.ToArray();
        Thread.Sleep(TimeSpan.FromSeconds(Seconds));
        var rates = bytes.Select((all, i) => (all - before[i]) / Seconds / 1000).ToArray();
        isOver = true;
        foreach (var player in players)
            player.Join();
        foreach (var line in lines)
            line.Dispose();
        yield return new Measure("traffic: the master of a match with four bots", rates[0], 20, "KB/s");
        yield return new Measure("traffic: another player in it", rates[1], 12, "KB/s");
    }

    private static void Play(MeasuredServer server, ServerAddress way, int number, CountdownEvent ready, Func<bool> isOver)
    {
        using var game = server.Join(number, way);
        var clock = Stopwatch.StartNew();
        var isReady = false;
        for (var frame = 0L; !isOver(); frame++)
        {
            game.World.Step(1 / 60f);
            if (!isReady && GameModeManager.CurrentGameMode is { playerGameInfos.Count: 6 } && game.World.Find<LocalPlayer>() is not null
                && GameModeManager.CurrentGameMode.GetOwnerPlayer()?.GetPhotonView()?.Owner is { } own && own.Get<Inventory>() is { AllItems.Count: > 1 })
            {
                isReady = true;
                Autopilot.Steer(own);
                ready.Signal();
            }
            var ahead = frame / 60.0 - clock.Elapsed.TotalSeconds;
            if (ahead > 0)
                Thread.Sleep(TimeSpan.FromSeconds(ahead));
        }
    }
}
