/*
 * Runs the same program with the same words under xvfb-run when Linux offers neither an X nor a
 * Wayland display, and passes its exit code on. The second run finds DISPLAY set by xvfb-run, so
 * IsNeeded is false there and it does not start a third.
 */
using System.Diagnostics;

namespace Sixfold.Shot;

/// <summary>Starts the program again on a screen that exists only in memory.</summary>
internal static class VirtualScreen
{
    public static bool IsNeeded =>
        OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "" && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "";

    public static int RunAgain(string[] words, int width, int height)
    {
        var start = new ProcessStartInfo("xvfb-run");
        // The screen grows with the picture but not below 1920x1080: 640x480 still gets 1920x1080.
        // The text after -s has to stay one argument, which ArgumentList ensures.
        string[] first = ["-a", "-s", $"-screen 0 {Math.Max(1920, width)}x{Math.Max(1080, height)}x24 -noreset", Environment.ProcessPath!];
        foreach (var word in first)
            start.ArgumentList.Add(word);
        // Run by its host, the program itself is the first word.
        if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet")
            start.ArgumentList.Add(typeof(VirtualScreen).Assembly.Location);
        foreach (var word in words)
            start.ArgumentList.Add(word);
        try
        {
            using var process = Process.Start(start)!;
            process.WaitForExit();
            return process.ExitCode;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            Console.Error.WriteLine("There is no display, and xvfb-run is not installed.");
            return 1;
        }
    }
}
