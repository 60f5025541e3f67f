using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;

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

    private static readonly string Program = typeof(BootFigures).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Program").Value!;

    public string Name => "boot";

    public IEnumerable<Measure> Run()
    {
        var folder = Directory.CreateTempSubdirectory("sixfold").FullName;
        // The first start makes the player, the second one shows him the lobby.
        for (var i = 0; i < 2; i++)
            Start(folder, ["wait LoadingLogo", "gone LoadingLogo 60"]);
        var boots = new List<Dictionary<int, double>>();
        var windows = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            boots.Add(Read(folder, Start(folder, ["wait LoadingLogo", "gone LoadingLogo 60"])));
            var start = Stopwatch.StartNew();
            Start(folder, ["scene"], () => windows.Add(start.Elapsed.TotalSeconds), "--scene", "LevelLoader");
        }
        Directory.Delete(folder, recursive: true);

        var window = Middle(windows);
        yield return new Measure("boot: start to lobby, against a window with one scene", Middle(boots.Select(steps => steps[100])), window, "s", 8);
        var before = 0;
        foreach (var (name, step) in Parts)
        {
            yield return new Measure(name, Middle(boots.Select(steps => steps[step] - steps.GetValueOrDefault(before))), window, "s", null);
            before = step;
        }
    }

    /// <summary>Plays the program by orders to its end. When it started.</summary>
    private static DateTime Start(string folder, string[] orders, Action? whenDone = null, params string[] options)
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true };
        foreach (var word in (string[])[Program, "--drive", "--data", folder, "--port", "27459", .. options])
            start.ArgumentList.Add(word);
        var at = DateTime.UtcNow;
        using var process = Process.Start(start)!;
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginErrorReadLine();
        foreach (var order in orders)
        {
            process.StandardInput.WriteLine(order);
            // The native libraries write lines of their own.
            string? answer;
            do
                answer = process.StandardOutput.ReadLine();
            while (answer is not null && !answer.StartsWith("ok", StringComparison.Ordinal) && !answer.StartsWith("failed", StringComparison.Ordinal));
            if (answer?.StartsWith("ok", StringComparison.Ordinal) != true)
                throw new InvalidOperationException($"{order}: {answer ?? "the program ended"}");
        }
        whenDone?.Invoke();
        process.StandardInput.WriteLine("quit");
        process.WaitForExit();
        return at;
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
