using System.Diagnostics;
using System.Globalization;
using Xunit.Abstractions;

namespace Sixfold.Server.Tests;

/// <summary>
/// Many rooms whose players come and are killed at random. SIXFOLD_CROWD="200 300" makes it 200 rooms for 300 seconds, and
/// --logger "console;verbosity=detailed" shows the figures.
/// </summary>
public sealed class CrowdTests(TestServer server, ITestOutputHelper output) : IClassFixture<TestServer>
{
    private const int RoomSize = 6;
    private const int Threads = 4;
    private const double WordsPerSecond = 5;

    [Fact]
    public void Nothing_reliable_is_lost_or_out_of_order_whoever_is_killed()
    {
        var (rooms, seconds) = Environment.GetEnvironmentVariable("SIXFOLD_CROWD")?.Split(' ') is [var first, var second]
            ? (int.Parse(first, CultureInfo.InvariantCulture), int.Parse(second, CultureInfo.InvariantCulture))
            : (10, 4);
        var key = File.ReadAllBytes(Path.Combine(server.Folder, "server.key"));
        var members = Enumerable.Range(0, rooms * RoomSize).Select(Make).ToArray();
        var gone = new List<CrowdMember>();
        var phase = Phase.Kill;
        var start = Stopwatch.GetTimestamp();
        var threads = Enumerable.Range(0, Threads).Select(index => new Thread(() => Run(index))).ToArray();
        foreach (var thread in threads)
            thread.Start();

        Until(() => members.All(member => member.ActorNumber > 0));
        while (Now() < seconds)
            Thread.Sleep(100);
        Until(() => gone.Count > 0);
        phase = Phase.Live;
        Until(() => members.All(member => member.ActorNumber > 0));
        var said = members.Select(member => member.Said).ToArray();
        Until(() => members.Zip(said).All(pair => pair.First.Said > pair.Second));
        phase = Phase.Listen;
        Until(() => members.Chunk(RoomSize).All(room => room.All(one => room.All(other => other == one || one.HasHeardAll(other)))));
        phase = Phase.End;
        foreach (var thread in threads)
            thread.Join();
        foreach (var member in members)
            member.Kill();

        var times = members.Concat(gone).SelectMany(member => member.Times).Order().ToArray();
        output.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{rooms} rooms, {Now():0} s: {times.Length} words heard, {gone.Count} players killed; {times[times.Length / 2]:0.0} ms in the median, {times[(int)(times.Length * 0.99)]:0.0} ms for 99 %; {Environment.WorkingSet / 1_000_000} MB"));
        Assert.Empty(Faults());

        CrowdMember Make(int number) => new(server.Server.Address.Port, key, $"crowd{number}", $"crowd {number / RoomSize}", 1 / WordsPerSecond);

        IEnumerable<string> Faults() => members.Concat(gone).Select(member => member.Fault).OfType<string>().Distinct();

        double Now() => Stopwatch.GetElapsedTime(start).TotalSeconds;

        void Until(Func<bool> isDone)
        {
            var patience = new Patience(60);
            for (; !isDone(); Thread.Sleep(20))
                Assert.True(patience.Lasts(), $"{members.Count(member => member.ActorNumber == 0)} are in no room. {Faults().FirstOrDefault()}");
        }

        void Run(int index)
        {
            var random = new Random(index);
            for (var nextKill = 1.0; phase != Phase.End; Thread.Sleep(1))
            {
                if (phase == Phase.Kill && Now() > nextKill && members[random.Next(members.Length / Threads) * Threads + index] is { ActorNumber: > 0 } victim)
                {
                    nextKill = Now() + 0.5 + random.NextDouble();
                    victim.Kill();
                    var place = Array.IndexOf(members, victim);
                    lock (gone)
                        gone.Add(victim);
                    members[place] = Make(place);
                }

                for (var i = index; i < members.Length; i += Threads)
                    members[i].Step(Now(), speaks: phase < Phase.Listen);
            }
        }
    }

    private enum Phase
    {
        Kill,

        /// <summary>Everybody says something more that all others must hear.</summary>
        Live,
        Listen,
        End,
    }
}
