namespace Sixfold.Bench;

/// <summary>One thing that is measured. Found by its class, run by its name.</summary>
public interface IFigure
{
    string Name { get; }

    IEnumerable<Measure> Run();
}

/// <param name="Ours">What was measured.</param>
/// <param name="Baseline">The same by plain means in this run, or the bound itself.</param>
/// <param name="MostRatio">Ours may be at most this times the baseline; 1 with a bound, null when nothing is promised.</param>
/// <param name="IsMoreBetter">Turns the comparison round: ours is at least this times the baseline.</param>
public sealed record Measure(string Name, double Ours, double Baseline, string Unit, double? MostRatio = 1, bool IsMoreBetter = false)
{
    public double Ratio => Baseline == 0 ? (Ours == 0 ? 0 : double.PositiveInfinity) : Ours / Baseline;

    public bool Holds => MostRatio is not { } most || (IsMoreBetter ? Ratio >= most : Baseline == 0 ? Ours <= 0 : Ratio <= most);
}
