using System.Diagnostics;
using Sixfold.Online.Wire;

namespace Sixfold.Bench;

/// <summary>A hundred rooms of six players who all talk to each other, run by a few threads.</summary>
internal sealed class OnlineLoad : IDisposable
{
    public const int Groups = 100;
    public const int GroupSize = 6;

    /// <summary>Messages of one client that may be on their way at once when it sends as fast as it can.</summary>
    public const int UnderWay = 4;

    private const int Threads = 3;

    private readonly OnlineRelayProcess relay;
    private readonly OnlineLoadClient[] clients;
    private readonly Thread[] threads;
    private readonly List<double>[] times = Enumerable.Range(0, Threads).Select(_ => new List<double>()).ToArray();
    private readonly long start = Stopwatch.GetTimestamp();
    private volatile bool isEnding;
    private volatile string? failure;
    private double pace;
    private long delivered;

    [ThreadStatic]
    private static List<double>? ownTimes;

    public OnlineLoad(OnlineRelayProcess relay)
    {
        this.relay = relay;
        clients = Enumerable.Range(0, Groups * GroupSize).Select(number =>
        {
            var user = $"bench{number}";
            var token = relay.Key is null ? null : RealtimeToken.Issue(relay.Key, user, DateTimeOffset.UtcNow.AddHours(1).ToUnixTimeSeconds());
            return new OnlineLoadClient(this, number, relay.Port, number / GroupSize, token, user);
        }).ToArray();
        threads = Enumerable.Range(0, Threads).Select(index => new Thread(() => Run(index)) { IsBackground = true }).ToArray();
        foreach (var thread in threads)
            thread.Start();

        while (!clients.All(client => client.IsReady))
            Pause(0.05);
    }

    public bool IsRunning { get; private set; }

    /// <summary>Everybody sends as fast as he can.</summary>
    /// <returns>Messages delivered a second, and the relay's work for each in microseconds.</returns>
    public (double PerSecond, double Work) Press(double seconds)
    {
        pace = 0;
        var (before, worked, begin) = (Interlocked.Read(ref delivered), relay.WorkSeconds, Stopwatch.GetTimestamp());
        IsRunning = true;
        Pause(seconds);
        var rate = (Interlocked.Read(ref delivered) - before) / Stopwatch.GetElapsedTime(begin).TotalSeconds;
        IsRunning = false;

        // The relay has begun its work for those that are on their way.
        do
            Pause(0.01);
        while (!clients.All(client => client.IsHeard));

        return (rate, (relay.WorkSeconds - worked) * 1e6 / (Interlocked.Read(ref delivered) - before));
    }

    /// <param name="perSecond">Messages that each player sends, at an even pace.</param>
    /// <returns>How long each took in milliseconds, sorted.</returns>
    public double[] Time(double perSecond, double seconds)
    {
        pace = perSecond;
        IsRunning = true;
        Pause(0.3);
        foreach (var list in times)
            lock (list)
                list.Clear();

        Pause(seconds);
        IsRunning = false;
        Pause(0.2);
        return times.SelectMany(Copy).Order().ToArray();

        // The last messages may still come in.
        static double[] Copy(List<double> list)
        {
            lock (list)
                return [.. list];
        }
    }

    public void Deliver(int sender, long sent)
    {
        clients[sender].CountHeard();
        Interlocked.Increment(ref delivered);
        if (pace > 0)
            ownTimes!.Add(Stopwatch.GetElapsedTime(sent).TotalMilliseconds);
    }

    public void Fail(string reason)
    {
        if (!isEnding)
            failure = reason;
    }

    public void Dispose()
    {
        isEnding = true;
        foreach (var thread in threads)
            thread.Join();

        foreach (var client in clients)
            client.Dispose();
    }

    private void Pause(double seconds)
    {
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        if (failure is { } reason)
            throw new InvalidOperationException(reason);
    }

    private void Run(int index)
    {
        ownTimes = times[index];
        while (!isEnding)
        {
            lock (ownTimes)
            {
                for (var i = index; i < clients.Length; i += Threads)
                    clients[i].Step(Stopwatch.GetElapsedTime(start).TotalSeconds, pace);
            }

            // Connected all the while, but out of the other load's way.
            Thread.Sleep(IsRunning ? 0 : 10);
        }
    }
}
