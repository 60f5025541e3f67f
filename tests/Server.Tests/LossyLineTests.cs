using System.Diagnostics;
using System.Numerics;
using Sixfold.Online.Movement;
using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

/// <summary>A fight between players whose lines are slow and lose packets.</summary>
[Collection(nameof(Alone))]
public sealed class LossyLineTests(TestServer server) : IClassFixture<TestServer>
{
    [Theory]
    [InlineData(0.05, 25, 0.95, 0.5)]
    [InlineData(0.1, 140, 0.75, 0.95)]
    public void Hits_arrive_in_time_although_packets_are_lost(double loss, int delay, double share, double limit) => Alone.Measure(number =>
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Trouble = loss, Delay = delay };
        using var shooter = new RoomPlayer(server, "hits-a").Connect(by: network.Address).Create($"hits {delay} {number}");
        using var victim = new RoomPlayer(server, "hits-b").Connect(by: network.Address).Join($"hits {delay} {number}");
        var gun = shooter.Client.Create("gun", Vector3.Zero, Quaternion.Identity)!;
        var sent = new List<long>();
        var times = new List<double>();
        var longestFrame = Wait.For(5, () =>
        {
            var now = Stopwatch.GetTimestamp();
            if (sent.Count == 0 || Stopwatch.GetElapsedTime(sent[^1], now).TotalSeconds > 0.025)
            {
                shooter.Client.Call(gun, "Hit", CallTarget.Others, sent.Count);
                sent.Add(now);
            }

            Poll(shooter, victim);
            while (times.Count < victim.Arguments.Count)
                times.Add(Stopwatch.GetElapsedTime(sent[(int)victim.Arguments[times.Count][0]!]).TotalSeconds);
        });
        Assert.NotEmpty(times);
        times.Sort();
        Assert.InRange(times[(int)(times.Count * share)], 2 * delay / 1000.0, limit + longestFrame);
    });

    [Fact]
    public void Movement_travels_from_who_controls_the_object() => Alone.Measure(number =>
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Trouble = 0.05, Delay = 40 };
        using var runner = new RoomPlayer(server, "move-a").Connect(by: network.Address).Create($"move {number}");
        using var watcher = new RoomPlayer(server, "move-b").Connect(by: network.Address).Join($"move {number}");
        var own = runner.Client.Create("soldier", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => watcher.Items.Count == 1, () => Poll(runner, watcher));
        var copy = watcher.Items[0].View!;

        var seen = new List<(double Late, float Angle)>();
        var longestFrame = Wait.For(3, () =>
        {
            var time = (float)runner.Client.Time;
            runner.Client.SendMovement(own, new MovementState { Position = new Vector3(time, 0, 0), Velocity = Vector3.UnitX, Yaw = 175 + time, Flags = 5 });
            watcher.Client.SendMovement(copy, new MovementState { Position = new Vector3(999, 0, 0) });
            Poll(runner, watcher);
            if (watcher.Client.TryGetMovement(copy, out var state))
                seen.Add((watcher.Client.Time - state.Position.X, state.Yaw));
        });

        Assert.False(runner.Client.TryGetMovement(own, out _));
        Assert.True(seen.Count > 50);
        Assert.All(seen.Skip(seen.Count / 4), moment => Assert.InRange(moment.Late, 0.05 - longestFrame, 0.45 + longestFrame));
        Assert.All(seen, moment => Assert.InRange(Math.Abs(moment.Angle), 170, 185));
    });

    /// <summary>As after loading, or when the machine has something else to do.</summary>
    [Fact]
    public void A_slow_frame_of_ones_own_makes_nobody_else_later() => Alone.Measure(number =>
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Delay = 20 };
        using var runner = new RoomPlayer(server, "hitch-a").Connect(by: network.Address).Create($"hitch {number}");
        using var watcher = new RoomPlayer(server, "hitch-b").Connect(by: network.Address).Join($"hitch {number}");
        var own = runner.Client.Create("soldier", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => watcher.Items.Count == 1, () => Poll(runner, watcher));

        var before = Watch(1.5);
        Wait.For(0.4, Run);
        Assert.InRange(Watch(3), 0, before + 0.06);

        void Run()
        {
            runner.Client.SendMovement(own, new MovementState { Position = new Vector3((float)runner.Client.Time, 0, 0), Velocity = Vector3.UnitX });
            runner.Client.Poll();
        }

        // By how many seconds the runner is seen late at the end.
        double Watch(double seconds)
        {
            var late = new List<double>();
            Wait.For(seconds, () =>
            {
                Run();
                watcher.Client.Poll();
                if (watcher.Client.TryGetMovement(watcher.Items[0].View!, out var state))
                    late.Add(watcher.Client.Time - state.Position.X);
            });
            return late.TakeLast(late.Count / 6).Order().ElementAt(late.Count / 12);
        }
    });

    [Fact]
    public void Clocks_agree() => Alone.Measure(number =>
    {
        using var one = new RoomPlayer(server, "clock-a").Connect().Create($"clock {number}");
        Wait.For(0.3, one.Client.Poll);
        using var two = new RoomPlayer(server, "clock-b").Connect().Join($"clock {number}");
        var longestFrame = Wait.For(0.7, () => Poll(one, two));
        Assert.InRange(one.Client.Time, 1, 10);
        Assert.InRange(Math.Abs(one.Client.Time - two.Client.Time), 0, 0.02 + longestFrame);
    });

    [Fact]
    public void A_shot_waits_for_nothing_that_can_wait()
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Delay = 10 };
        using var shooter = new RoomPlayer(server, "urgent-a").Connect(by: network.Address).Create("urgent");
        using var victim = new RoomPlayer(server, "urgent-b").Connect(by: network.Address).Join("urgent");
        var gun = shooter.Client.Create("gun", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => victim.Items.Count == 1, () => Poll(shooter, victim));

        shooter.Client.RaiseEvent(1, new string('x', 200_000));
        shooter.Client.CallUrgently(gun, "Shoot", CallTarget.Others, 1);
        shooter.Client.CallUrgently(shooter.Client.Create("rifle", Vector3.Zero, Quaternion.Identity)!, "Shoot", CallTarget.Others, 2);
        Wait.Until(() => victim.Arguments.Count == 2, () => Poll(shooter, victim));
        Assert.Equal(["object gun ", "call Shoot 1 from 1", "event 1 xx", "object rifle ", "call Shoot 2 from 1"], victim.Heard.TakeLast(5).Select(text => text.Length > 100 ? text[..10] : text));
    }

    private static void Poll(RoomPlayer one, RoomPlayer other)
    {
        one.Client.Poll();
        other.Client.Poll();
    }
}
