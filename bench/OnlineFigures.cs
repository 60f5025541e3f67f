namespace Sixfold.Bench;

/// <summary>What the rooms cost on top of the network library: its bare relay passes on the same bytes in the same pattern.</summary>
public sealed class OnlineFigures : IFigure
{
    private const int RateRounds = 21;
    private const int Rounds = 8;

    /// <summary>Reliable messages a second of each player in a busy match.</summary>
    private const double MatchPace = 15;

    public string Name => "online";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        using var relay = new OnlineBareRelay(OnlineLoad.Groups);
        using var ours = new OnlineLoad(server.Port, server.Key);
        using var bare = new OnlineLoad(relay.Port, null);

        // In short turns and compared pair by pair: whatever else the machine does falls on both.
        var pairs = new List<(double Ours, double Bare)>();
        for (var round = 0; round < RateRounds; round++)
            pairs.Add((ours.Measure(0, seconds: 0.7).PerSecond, bare.Measure(0, seconds: 0.7).PerSecond));

        var ourRate = pairs.Select(pair => pair.Ours).Order().ElementAt(RateRounds / 2);
        var ratio = pairs.Select(pair => pair.Ours / pair.Bare).Order().ElementAt(RateRounds / 2);
        yield return new Measure("online: reliable messages relayed, 100 rooms of six", ourRate, ourRate / ratio, "1/s", 0.7, IsMoreBetter: true);

        var ourTimes = new List<double[]>();
        var bareTimes = new List<double[]>();
        for (var round = 0; round < Rounds; round++)
        {
            ourTimes.Add(ours.Measure(MatchPace, seconds: 1).Times);
            bareTimes.Add(bare.Measure(MatchPace, seconds: 1).Times);
        }

        yield return new Measure("online: a message's time in a busy match, median", Best(ourTimes, 0.5), Best(bareTimes, 0.5), "ms", null);
        yield return new Measure("online: a message's time in a busy match, 99th percentile", Best(ourTimes, 0.99), Best(bareTimes, 0.99), "ms", null);
    }

    private static double Best(List<double[]> rounds, double share) => rounds.Min(times => times[(int)(times.Length * share)]);
}
