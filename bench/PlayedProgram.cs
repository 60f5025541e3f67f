using System.Diagnostics;
using System.Reflection;

namespace Sixfold.Bench;

/// <summary>The real program in a window, played by orders.</summary>
internal sealed class PlayedProgram : IDisposable
{
    private static readonly string Program = Build(typeof(PlayedProgram).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Root").Value!);

    private readonly Process process;

    /// <param name="folder">The player's data.</param>
    /// <param name="options">Further words of the start command.</param>
    public PlayedProgram(string folder, params string[] options)
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true };
        foreach (var word in (string[])[Program, "--drive", "--data", folder, "--port", "27459", .. options])
            start.ArgumentList.Add(word);
        process = Process.Start(start)!;
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginErrorReadLine();
    }

    /// <summary>Makes a player whom the next start leads to the lobby: one match replaces all lessons.</summary>
    public static void SkipLessons(string folder) => Run(folder, ["wait AmmoContent 120"], "--match", "Farm", "--offline");

    /// <summary>Plays it to its end.</summary>
    /// <param name="folder">The player's data.</param>
    /// <param name="orders">See its --drive.</param>
    /// <param name="options">Further words of the start command.</param>
    /// <returns>When it started, how many seconds later each order was answered, and what.</returns>
    public static (DateTime Start, double[] Answered, string[] Answers) Run(string folder, string[] orders, params string[] options)
    {
        var at = DateTime.UtcNow;
        var watch = Stopwatch.StartNew();
        using var program = new PlayedProgram(folder, options);
        var answered = new List<double>();
        var answers = new List<string>();
        foreach (var order in orders)
        {
            answers.Add(program.Do(order));
            answered.Add(watch.Elapsed.TotalSeconds);
        }
        program.Do("quit");
        program.process.WaitForExit();
        return (at, [.. answered], [.. answers]);
    }

    /// <summary>Gives an order, which has to succeed, and waits for its answer.</summary>
    public string Do(string order)
    {
        process.StandardInput.WriteLine(order);
        // The native libraries write lines of their own.
        string? answer;
        do
            answer = process.StandardOutput.ReadLine();
        while (answer is not null && !answer.StartsWith("ok", StringComparison.Ordinal) && !answer.StartsWith("failed", StringComparison.Ordinal));
        return answer?.StartsWith("ok", StringComparison.Ordinal) == true ? answer : throw new InvalidOperationException($"{order}: {answer ?? "the program ended"}");
    }

    /// <summary>Ends it as a power cut does, if it still runs.</summary>
    public void Dispose()
    {
        if (!process.HasExited)
        {
            process.Kill(entireProcessTree: true);
            process.WaitForExit();
        }
        process.Dispose();
    }

    /// <summary>As a player's first start does: its code is compiled ahead.</summary>
    private static string Build(string root)
    {
        using var build = Process.Start(new ProcessStartInfo("bash", [Path.Combine(root, "play"), "--help"]) { RedirectStandardOutput = true })!;
        build.StandardOutput.ReadToEnd();
        build.WaitForExit();
        return build.ExitCode == 0 ? Path.Combine(root, "src/Desktop/bin/Play/Sixfold.dll") : throw new InvalidOperationException("The game can't be built.");
    }
}
