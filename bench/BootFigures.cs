using System.Globalization;
using System.Text.RegularExpressions;
using Sixfold.Engine;
using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>
/// From the start of the program until a player who comes back sees the lobby, as he waits for it, and what the time goes to.
/// Beside it stands the same program that only opens its window and one small scene, on the same machine in the same minute. The comparison
/// leaves out what the loading bar holds the game up, as no machine shortens its way.
/// </summary>
public sealed partial class BootFigures : IFigure
{
    private const int Runs = 5;

    private const double MostRatio = 3.6;

    /// <summary>Stands for the moment after the last step at which the sign begins to fade.</summary>
    private const int Shown = 101;

    /// <summary>Stands for the seconds in which the loader waited for nothing but the bar.</summary>
    private const int Held = 102;

    /// <summary>What is done when the loader tells its next step.</summary>
    private static readonly (string Name, int Step)[] Parts =
    [
        ("boot: program, window and services", 10), ("boot: views", 20), ("boot: catalogue and profile", 40), ("boot: login", 60),
        ("boot: options and data", 90), ("boot: lobby", 100), ("boot: lobby's first frame and end of the bar", Shown),
    ];

    private static readonly string[] ToLobby = ["wait LoadingLogo", "gone LoadingLogo 60"];

    public string Name => "boot";

    public IEnumerable<Measure> Run()
    {
        // A virtual display may start over once its last program is gone, and the next one would wait for that.
        using var stays = new GameWindow(new WindowOptions { Title = "bench", Width = 64, Height = 64, IsHidden = true });
        using var folder = new TestFolder();
        PlayedProgram.SkipLessons(folder.Root);
        // The first visit makes things that later ones find.
        PlayedProgram.Run(folder.Root, ToLobby);
        var boots = new List<Dictionary<int, double>>();
        var windows = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            boots.Add(Read(folder.Root, PlayedProgram.Run(folder.Root, ToLobby).Start));
            windows.Add(PlayedProgram.Run(folder.Root, ["scene"], "--scene", "Preloader").Answered[0]);
        }

        var window = Middle(windows);
        yield return new Measure("boot: start to lobby, but for the bar", Middle(boots.Select(steps => steps[Shown] - steps[Held])), window, "s", MostRatio);
        yield return new Measure("boot: start to lobby", Middle(boots.Select(steps => steps[Shown])), window, "s", null);
        var before = 0;
        foreach (var (name, step) in Parts)
        {
            yield return new Measure(name, Middle(boots.Select(steps => steps[step] - steps.GetValueOrDefault(before))), window, "s", null);
            before = step;
        }
    }

    /// <summary>Seconds from the start to each step that the log tells.</summary>
    private static Dictionary<int, double> Read(string folder, DateTime start)
    {
        var steps = new Dictionary<int, double> { [Held] = 0 };
        foreach (var line in File.ReadLines(Path.Combine(folder, "log.txt")))
        {
            if (Step().Match(line) is { Success: true } step)
                steps[int.Parse(step.Groups["step"].Value, CultureInfo.InvariantCulture)] = SecondsTo(step.Groups["time"].Value);
            else if (Wait().Match(line) is { Success: true } wait)
            {
                steps[Shown] = SecondsTo(wait.Groups["time"].Value);
                steps[Held] += double.Parse(wait.Groups["held"].Value, CultureInfo.InvariantCulture);
            }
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

    [GeneratedRegex(@"^(?<time>\S+) .*The loading bar held the game up for (?<held>\S+) s")]
    private static partial Regex Wait();
}
