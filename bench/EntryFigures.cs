using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>
/// From the search for a match that nobody else plays to the player's first step in it, without the second in which he is shown
/// its map.
/// </summary>
public sealed class EntryFigures : IFigure
{
    private const int Runs = 3;
    private const double SecondsWithMap = 1;
    private const double MostSeconds = 4;

    public string Name => "match entry";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        var entries = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            var answered = PlayedProgram.Run(folder.Root, ["wait SearchMatchDialog 60", "gone SearchMatchDialog 60"], "--match", "Farm", "--offline").Answered;
            entries.Add(answered[1] - answered[0] - SecondsWithMap);
        }
        yield return new Measure("match entry: from the search to the first step", entries.Order().ElementAt(Runs / 2), MostSeconds, "s");
    }
}
