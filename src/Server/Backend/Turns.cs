using System.Diagnostics;

namespace Sixfold.Server.Backend;

/// <summary>
/// Lets requests in, a few at a time. While several wait, every address gets as much of the server's time as any other, and within an
/// address every player: whoever asks for a lot waits for himself. Safe to call from any thread.
/// </summary>
/// <param name="places">How many requests are let in at once.</param>
internal sealed class Turns(int places)
{
    /// <summary>With more of them than this, all are forgotten that ask for nothing now.</summary>
    private const int MaxAskers = 10_000;

    private readonly Dictionary<string, Asker> askers = [];
    private readonly List<Turn> waiting = [];
    private int free = places;

    /// <summary>Where those begin who come anew, so that nobody saves up time by staying away.</summary>
    private double addressTime, playerTime;

    /// <returns>To be disposed when the request is done.</returns>
    public Task<Turn> Enter(string address, string player)
    {
        lock (waiting)
        {
            if (askers.Count > MaxAskers)
                Tidy();

            var turn = new Turn(this, Find($"at {address}", addressTime), Find(player, playerTime));
            waiting.Add(turn);
            LetIn();
            return turn.Begun;
        }
    }

    private Asker Find(string name, double start)
    {
        if (!askers.TryGetValue(name, out var asker))
            askers[name] = asker = new Asker();

        if (asker.Turns++ == 0)
            asker.Time = Math.Max(asker.Time, start);

        return asker;
    }

    private void Tidy()
    {
        foreach (var (name, asker) in askers)
        {
            if (asker.Turns == 0)
                askers.Remove(name);
        }
    }

    private void LetIn()
    {
        while (free > 0 && waiting.Count > 0)
        {
            var next = waiting.MinBy(turn => (turn.Address.Time, turn.Player.Time))!;
            waiting.Remove(next);
            free--;
            addressTime = Math.Max(addressTime, next.Address.Time);
            playerTime = Math.Max(playerTime, next.Player.Time);
            next.Begin();
        }
    }

    private void End(Turn turn, double seconds)
    {
        lock (waiting)
        {
            free++;
            Charge(turn.Address);
            Charge(turn.Player);
            LetIn();
        }

        void Charge(Asker asker)
        {
            asker.Time += seconds;
            asker.Turns--;
        }
    }

    /// <summary>One request's.</summary>
    public sealed class Turn(Turns turns, Asker address, Asker player) : IDisposable
    {
        private readonly TaskCompletionSource<Turn> begun = new(TaskCreationOptions.RunContinuationsAsynchronously);
        private long start;

        public Asker Address => address;

        public Asker Player => player;

        public Task<Turn> Begun => begun.Task;

        public void Begin()
        {
            start = Stopwatch.GetTimestamp();
            begun.SetResult(this);
        }

        public void Dispose() => turns.End(this, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }

    /// <summary>An address or a player.</summary>
    public sealed class Asker
    {
        /// <summary>Seconds that his requests took, in a count that runs on for all.</summary>
        public double Time { get; set; }

        /// <summary>Of his requests, those that wait or are let in.</summary>
        public int Turns { get; set; }
    }
}
