using System.Diagnostics;
using System.Globalization;

namespace Sixfold.Game.Tests.Stories;

/// <summary>What is told of one seed: everything that chance decides comes from here, and everything worth reading afterwards goes here.</summary>
public sealed class Story(int seed)
{
    private readonly Stopwatch time = Stopwatch.StartNew();
    private readonly List<string> lines = [];
    private readonly List<string> faults = [];

    public int Seed => seed;

    /// <summary>For the thread that tells the story.</summary>
    public Random Chance { get; } = new(seed);

    public bool IsSound => faults.Count == 0;

    /// <summary>From any thread.</summary>
    public void Note(string what)
    {
        lock (lines)
            lines.Add(string.Create(CultureInfo.InvariantCulture, $"{time.Elapsed.TotalSeconds,6:0.00}  {what}"));
    }

    /// <summary>Something that must never be. The story goes on.</summary>
    public void Fail(string what)
    {
        lock (lines)
        {
            // What breaks in every frame is told once.
            if (faults.Contains(what))
                return;
            faults.Add(what);
        }

        Note("FAULT " + what);
    }

    public override string ToString()
    {
        lock (lines)
        {
            var title = string.Create(CultureInfo.InvariantCulture, $"Story {seed}: {(IsSound ? "sound" : "FAILED")}, {time.Elapsed.TotalSeconds:0.0} s");
            return string.Join('\n', [title, .. faults.Select(static fault => "  ! " + fault), .. lines.Select(static line => "    " + line)]);
        }
    }
}
