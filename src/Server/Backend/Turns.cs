namespace Sixfold.Server.Backend;

/// <summary>
/// Lets requests in, a few at a time. While several wait, addresses take turns, and within an address its players. So a client with many
/// requests only holds up its own. Safe to call from any thread.
/// </summary>
/// <param name="places">How many requests are let in at once.</param>
internal sealed class Turns(int places)
{
    /// <summary>When more addresses and players than this are known, those without a request are forgotten.</summary>
    private const int MaxAskers = 10_000;

    private readonly Dictionary<(string Address, string? Player), Asker> askers = [];
    private readonly List<Turn> waiting = [];
    private readonly Asker everybody = new();
    private int free = places;

    /// <returns>Dispose it when the request is done.</returns>
    public Task<Turn> Enter(string address, string player)
    {
        lock (waiting)
        {
            if (askers.Count > MaxAskers)
                Tidy();

            var home = Find((address, null), everybody);
            var turn = new Turn(this, home, Find((address, player), home));
            waiting.Add(turn);
            LetIn();
            return turn.Begun;
        }
    }

    /// <summary>A newcomer joins the round that is under way, so nobody saves up turns by staying away.</summary>
    private Asker Find((string Address, string? Player) key, Asker group)
    {
        if (!askers.TryGetValue(key, out var asker))
            askers[key] = asker = new Asker();

        if (asker.Requests++ == 0)
            asker.Round = Math.Max(asker.Round, group.RoundWithin);

        return asker;
    }

    private void Tidy()
    {
        foreach (var (key, asker) in askers)
        {
            if (asker.Requests == 0)
                askers.Remove(key);
        }
    }

    private void LetIn()
    {
        while (free > 0 && waiting.Count > 0)
        {
            var next = waiting.MinBy(turn => (turn.Address.Round, turn.Player.Round))!;
            waiting.Remove(next);
            free--;
            everybody.RoundWithin = next.Address.Round++;
            next.Address.RoundWithin = next.Player.Round++;
            next.Begin();
        }
    }

    private void End(Turn turn)
    {
        lock (waiting)
        {
            free++;
            turn.Address.Requests--;
            turn.Player.Requests--;
            LetIn();
        }
    }

    /// <summary>A request's turn.</summary>
    public sealed class Turn(Turns turns, Asker address, Asker player) : IDisposable
    {
        private readonly TaskCompletionSource<Turn> begun = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public Asker Address => address;

        public Asker Player => player;

        public Task<Turn> Begun => begun.Task;

        public void Begin() => begun.SetResult(this);

        public void Dispose() => turns.End(this);
    }

    /// <summary>An address, or a player there.</summary>
    public sealed class Asker
    {
        /// <summary>The round in which the next request is due.</summary>
        public long Round { get; set; }

        /// <summary>Of an address: the round that its players are in.</summary>
        public long RoundWithin { get; set; }

        /// <summary>Requests that wait or are under way.</summary>
        public int Requests { get; set; }
    }
}
