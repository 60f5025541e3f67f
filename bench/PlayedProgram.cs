using System.Diagnostics;
using System.Reflection;

namespace Sixfold.Bench;

/// <summary>The real program in a window, played by orders to its end.</summary>
internal static class PlayedProgram
{
    private static readonly string Program = typeof(PlayedProgram).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Program").Value!;

    /// <param name="folder">The player's data.</param>
    /// <param name="orders">See its --drive.</param>
    /// <param name="options">Further words of the start command.</param>
    /// <returns>When it started, how many seconds later each order was answered, and what.</returns>
    public static (DateTime Start, double[] Answered, string[] Answers) Run(string folder, string[] orders, params string[] options)
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true };
        foreach (var word in (string[])[Program, "--drive", "--data", folder, "--port", "27459", .. options])
            start.ArgumentList.Add(word);
        var at = DateTime.UtcNow;
        var watch = Stopwatch.StartNew();
        var answered = new List<double>();
        var answers = new List<string>();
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
            answered.Add(watch.Elapsed.TotalSeconds);
            answers.Add(answer);
        }
        process.StandardInput.WriteLine("quit");
        process.WaitForExit();
        return (at, [.. answered], [.. answers]);
    }
}
