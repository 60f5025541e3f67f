namespace Sixfold.Bench;

/// <summary>What the rooms cost on top of the network library: its bare relay passes on the same bytes in the same pattern.</summary>
public sealed class OnlineFigures : IFigure
{
    private const int Turns = 80;
    private const int Rounds = 8;

    /// <summary>
    /// Checking, counting and confirming cost the rooms half as much again as the library's own work. Runs differ by a tenth while others use the
    /// machine, so this breaks when a message costs a fifth more.
    /// </summary>
    private const double MostWork = 1.9;

    /// <summary>Reliable messages a second of each player in a busy match.</summary>
    private const double MatchPace = 15;

    public string Name => "online";

    public IEnumerable<Measure> Run()
    {
        using var rooms = new OnlineRelayProcess(isBare: false);
        using var relay = new OnlineRelayProcess(isBare: true);
        using var ours = new OnlineLoad(rooms);
        using var bare = new OnlineLoad(relay);

        // In short turns and compared pair by pair: whatever else the machine does falls on both.
        var pairs = new List<((double PerSecond, double Work) Ours, (double PerSecond, double Work) Bare)>();
        for (var turn = 0; turn < Turns; turn++)
            pairs.Add((ours.Press(seconds: 0.25), bare.Press(seconds: 0.25)));

        yield return Compare("online: work for a relayed message, 100 rooms of six", "us", static side => side.Work, MostWork);
        yield return Compare("online: the same messages by the clock", "1/s", static side => side.PerSecond, null);

        var ourTimes = new List<double[]>();
        var bareTimes = new List<double[]>();
        for (var round = 0; round < Rounds; round++)
        {
            ourTimes.Add(ours.Time(MatchPace, seconds: 1));
            bareTimes.Add(bare.Time(MatchPace, seconds: 1));
        }

        yield return new Measure("online: a message's time in a busy match, median", Best(ourTimes, 0.5), Best(bareTimes, 0.5), "ms", null);
        yield return new Measure("online: a message's time in a busy match, 99th percentile", Best(ourTimes, 0.99), Best(bareTimes, 0.99), "ms", null);

        Measure Compare(string name, string unit, Func<(double PerSecond, double Work), double> read, double? most)
        {
            var value = Middle(pairs.Select(pair => read(pair.Ours)));
            return new Measure(name, value, value / Middle(pairs.Select(pair => read(pair.Ours) / read(pair.Bare))), unit, most);
        }
    }

    private static double Middle(IEnumerable<double> values) => values.Order().ElementAt(Turns / 2);

    private static double Best(List<double[]> rounds, double share) => rounds.Min(times => times[(int)(times.Length * share)]);
}
