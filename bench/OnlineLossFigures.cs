using System.Diagnostics;
using System.Numerics;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;
using Sixfold.Server.Tests;

namespace Sixfold.Bench;

/// <summary>How long a hit takes between two players on lines that lose a twentieth of all packets, 50 milliseconds there and back.</summary>
public sealed class OnlineLossFigures : IFigure, IRoomObjectPool
{
    private const double Seconds = 30;
    private const double HitInterval = 0.025;
    private const double MostMilliseconds = 300;

    private readonly List<double> times = [];

    /// <summary>Milliseconds at the victim's last look.</summary>
    private double elapsed;

    public string Name => "online loss";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        using (var network = new BadNetwork(server.Port) { Trouble = 0.05, Delay = 25 })
        using (var shooter = Join(network.Address, server.Key, "shooter"))
        using (var victim = Join(network.Address, server.Key, "victim"))
        {
            var gun = shooter.Create("gun", Vector3.Zero, Quaternion.Identity)!;
            var start = Stopwatch.GetTimestamp();
            for (var next = 0.0; Stopwatch.GetElapsedTime(start).TotalSeconds is var now && now < Seconds; Thread.Sleep(1))
            {
                if (now >= next)
                {
                    next += HitInterval;
                    shooter.Call(gun, "Hit", CallTarget.Others, (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                }

                shooter.Poll();
                elapsed = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                victim.Poll();
            }
        }

        times.Sort();
        yield return new Measure("online: a hit on bad lines, median", times[times.Count / 2], MostMilliseconds, "ms", null);
        yield return new Measure("online: a hit on bad lines, 99th percentile", times[(int)(times.Count * 0.99)], MostMilliseconds, "ms");
    }

    private RoomClient Join(ServerAddress address, byte[] key, string user)
    {
        var client = new RoomClient { Pool = this };
        var token = RealtimeToken.Issue(key, user, DateTimeOffset.UtcNow.AddHours(1).ToUnixTimeSeconds()).ToText();
        client.Connect(new RoomConnection([address], new Credentials(user, token), "bench"));
        Wait(client, () => client.IsReadyToJoin);
        client.JoinOrCreateRoom(new RoomOptions { Name = "loss" });
        Wait(client, () => client.State == ClientState.InRoom);
        client.IsMessageQueueRunning = true;
        return client;
    }

    private static void Wait(RoomClient client, Func<bool> isDone)
    {
        for (; !isDone(); Thread.Sleep(1))
            client.Poll();
    }

    IRoomObject? IRoomObjectPool.Take(string template, Vector3 position, Quaternion rotation) => new Gun(this);

    void IRoomObjectPool.Return(IRoomObject item) { }

    private sealed class Gun(OnlineLossFigures figures) : IRoomObject
    {
        public RoomView? View { get; set; }

        public void Activate() { }

        public void OnRemoteCall(string method, object?[] arguments, Player sender) => figures.times.Add(figures.elapsed - (int)arguments[0]!);
    }
}
