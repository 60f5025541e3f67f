using System.Diagnostics;
using System.Numerics;
using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

/// <summary>A fight between players whose lines lose packets.</summary>
public sealed class LossyLineTests(TestServer server) : IClassFixture<TestServer>
{
    [Theory]
    [InlineData(0.05, 25, 0.95, 0.5)]
    [InlineData(0.1, 140, 0.75, 0.95)]
    public void Hits_arrive_in_time_although_packets_are_lost(double loss, int delay, double share, double limit)
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Trouble = loss, Delay = delay };
        using var shooter = new RoomPlayer(server, "hits-a").Connect(by: network.Address).Create($"hits {delay}");
        using var victim = new RoomPlayer(server, "hits-b").Connect(by: network.Address).Join($"hits {delay}");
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

            shooter.Client.Poll();
            victim.Client.Poll();
            while (times.Count < victim.Arguments.Count)
                times.Add(Stopwatch.GetElapsedTime(sent[(int)victim.Arguments[times.Count][0]!]).TotalSeconds);
        });
        times.Sort();
        Assert.InRange(times[(int)(times.Count * share)], 2 * delay / 1000.0, limit + longestFrame);
    }

    [Fact]
    public void A_shot_waits_for_nothing_that_can_wait()
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Delay = 10 };
        using var shooter = new RoomPlayer(server, "urgent-a").Connect(by: network.Address).Create("urgent");
        using var victim = new RoomPlayer(server, "urgent-b").Connect(by: network.Address).Join("urgent");
        var gun = shooter.Client.Create("gun", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => victim.Items.Count == 1, Poll);

        shooter.Client.RaiseEvent(1, new string('x', 200_000));
        shooter.Client.CallUrgently(gun, "Shoot", CallTarget.Others, 1);
        shooter.Client.CallUrgently(shooter.Client.Create("rifle", Vector3.Zero, Quaternion.Identity)!, "Shoot", CallTarget.Others, 2);
        Wait.Until(() => victim.Arguments.Count == 2, Poll);
        Assert.Equal(["object gun ", "call Shoot 1 from 1", "event 1 xx", "object rifle ", "call Shoot 2 from 1"], victim.Heard.TakeLast(5).Select(text => text.Length > 100 ? text[..10] : text));

        void Poll()
        {
            shooter.Client.Poll();
            victim.Client.Poll();
        }
    }
}
