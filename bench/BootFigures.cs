using System.Globalization;
using System.Text.RegularExpressions;
using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>
/// From the start of the program to the lobby of a player who comes back, without what the loading bar waits for its own
/// sake, and what the time goes to. Beside it stands the same program that only opens its window and one small scene.
/// </summary>
public sealed partial class BootFigures : IFigure
{
    private const int Runs = 5;

    /// <summary>What is done when the loader tells its next step.</summary>
    private static readonly (string Name, int Step)[] Parts =
    [
        ("boot: program, window and services", 10), ("boot: views", 20), ("boot: catalogue and profile", 40), ("boot: login", 60),
        ("boot: options and data", 90), ("boot: lobby", 100),
    ];

    public string Name => "boot";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        // The first start makes the player, and the second one leads to the lobby.
        for (var i = 0; i < 2; i++)
            PlayedProgram.Run(folder.Root, ["wait LoadingLogo", "gone LoadingLogo 60"]);
        var boots = new List<Dictionary<int, double>>();
        var windows = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            boots.Add(Read(folder.Root, PlayedProgram.Run(folder.Root, ["wait LoadingLogo", "gone LoadingLogo 60"]).Start));
            windows.Add(PlayedProgram.Run(folder.Root, ["scene"], "--scene", "Preloader").Answered[0]);
        }

        var window = Middle(windows);
        yield return new Measure("boot: start to lobby, against a window with one scene", Middle(boots.Select(steps => steps[100])), window, "s", 8);
        var before = 0;
        foreach (var (name, step) in Parts)
        {
            yield return new Measure(name, Middle(boots.Select(steps => steps[step] - steps.GetValueOrDefault(before))), window, "s", null);
            before = step;
        }
    }

    /// <summary>Seconds from the start to each step that the log tells, without the waits for the bar.</summary>
    private static Dictionary<int, double> Read(string folder, DateTime start)
    {
        var steps = new Dictionary<int, double>();
        var waited = 0.0;
        foreach (var line in File.ReadLines(Path.Combine(folder, "log.txt")))
        {
            if (Step().Match(line) is { Success: true } step)
                steps[int.Parse(step.Groups["step"].Value, CultureInfo.InvariantCulture)] = SecondsTo(step.Groups["time"].Value) - waited;
            else if (Wait().Match(line) is { Success: true } wait)
                waited += double.Parse(wait.Groups["seconds"].Value, CultureInfo.InvariantCulture);
        }
        return steps;

        double SecondsTo(string time)
        {
            var seconds = (TimeSpan.Parse(time, CultureInfo.InvariantCulture) - start.TimeOfDay).TotalSeconds;
            return seconds < 0 ? seconds + TimeSpan.SecondsPerDay : seconds;
        }
    }

    private static double Middle(IEnumerable<double> values)
    {
        var sorted = values.Order().ToArray();
        return sorted[sorted.Length / 2];
    }

    [GeneratedRegex(@"^(?<time>\S+) .*game_loader Step=(?<step>\d+)")]
    private static partial Regex Step();

    [GeneratedRegex(@"The loading bar held the game up for (?<seconds>[\d.]+) s")]
    private static partial Regex Wait();
}
