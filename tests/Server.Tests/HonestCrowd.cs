using System.Diagnostics;

namespace Sixfold.Server.Tests;

/// <summary>Players in rooms of six, each with a master who speaks for all bots, who write to each other in the chat as well.</summary>
internal sealed class HonestCrowd : IDisposable
{
    private const int RoomSize = 6;

    /// <summary>Seconds between the words of a master, and of the others.</summary>
    private const double MasterInterval = 1.0 / 130, Interval = 0.03;

    private readonly CrowdMember[] players;
    private readonly CrowdTalker[] talkers;
    private readonly Thread thread;
    private readonly long start = Stopwatch.GetTimestamp();
    private bool isOver;

    /// <param name="count">Even: they talk in pairs.</param>
    public HonestCrowd(ServerProcess server, string name, int count, string from = "127.0.0.1")
    {
        players = Enumerable.Range(0, count)
            .Select(number => new CrowdMember(server.Port, server.Key, $"{name}{number}", $"{name} {number / RoomSize}", number % RoomSize == 0 ? MasterInterval : Interval, from)).ToArray();
        talkers = Enumerable.Range(0, count)
            .Select(number => new CrowdTalker(server.Port, server.Key, $"{name}{number}", $"{name}{number ^ 1}", "main", from)).ToArray();
        thread = new Thread(Run);
        thread.Start();
    }

    /// <summary>Milliseconds that a word in a room or a letter took.</summary>
    public double LongestWait { get; private set; }

    public double SecondsUntilAllTalk { get; private set; }

    public IEnumerable<string> Faults => players.Concat<CrowdLink>(talkers).Select(link => link.Fault).OfType<string>();

    private double Now => Stopwatch.GetElapsedTime(start).TotalSeconds;

    public void WaitUntilAllTalk()
    {
        Wait.Until(() => SecondsUntilAllTalk > 0, () => { });
        LongestWait = 0;
    }

    /// <summary>As many lines as newcomers read.</summary>
    public void FillHistory()
    {
        foreach (var talker in talkers)
            talker.LinesToSay = 10;

        Wait.Until(() => Array.TrueForAll(talkers, talker => talker.LinesHeard >= 10 * talkers.Length), () => { });
    }

    public void Dispose()
    {
        isOver = true;
        thread.Join();
        foreach (var link in players.Concat<CrowdLink>(talkers))
            link.Kill();
    }

    private void Run()
    {
        for (; !Volatile.Read(ref isOver); Thread.Sleep(1))
        {
            foreach (var player in players)
            {
                player.Step(Now, speaks: true);
                LongestWait = Math.Max(LongestWait, player.TakeLongest());
            }

            foreach (var talker in talkers)
            {
                LongestWait = Math.Max(LongestWait, talker.Lateness);
                talker.Step(Now);
            }

            if (SecondsUntilAllTalk == 0 && Array.TrueForAll(players, player => player.Said > 20) && Array.TrueForAll(talkers, talker => talker.LettersHeard > 1))
                SecondsUntilAllTalk = Now;
        }
    }
}
