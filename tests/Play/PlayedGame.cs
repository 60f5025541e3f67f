using System.Diagnostics;
using System.Globalization;
using System.Reflection;

namespace Sixfold.Play;

/// <summary>The real program in a window of its own, played by orders. Pictures are kept in artifacts/play.</summary>
public sealed class PlayedGame : IDisposable
{
    internal static readonly string Program = AssemblyMetadata("Program");
    private static readonly string Pictures = Path.GetFullPath(Path.Combine(Path.GetDirectoryName(Program)!, "../../../../../artifacts/play"));

    private readonly Process process;

    /// <param name="data">The player's folder.</param>
    /// <param name="options">Further words of the start command.</param>
    public PlayedGame(string data, params string[] options)
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardInput = true, RedirectStandardOutput = true };
        foreach (var word in (string[])[Program, "--drive", "--data", data, "--size", "1280x720", .. options])
            start.ArgumentList.Add(word);
        process = Process.Start(start)!;
        Data = data;
    }

    public string Data { get; }

    /// <summary>Of its process.</summary>
    public int Id => process.Id;

    public string Log => File.Exists(Path.Combine(Data, "log.txt")) ? ReadShared(Path.Combine(Data, "log.txt")) : "";

    /// <summary>Gives an order and waits for its answer; a failed one ends the test with the program's last words.</summary>
    public string Do(string order)
    {
        process.StandardInput.WriteLine(order);
        process.StandardInput.Flush();
        var answer = Answer(TimeSpan.FromMinutes(5));
        if (answer is null || !answer.StartsWith("ok", StringComparison.Ordinal))
            Assert.Fail($"{order}: {answer ?? "no answer"}\n{string.Join('\n', Log.Split('\n').TakeLast(25))}");
        return answer.Length > 3 ? answer[3..] : "";
    }

    public void Wait(string name, int seconds = 60) => Do(string.Create(CultureInfo.InvariantCulture, $"wait {name} {seconds}"));

    /// <summary>Whether a thing of this name is there at this moment.</summary>
    public bool IsThere(string name) => Do($"is {name}") == "there";

    /// <summary>How much longer everything takes than on a machine that has time for the game: 1 from 25 frames a second on.</summary>
    public double Slowness() => Math.Max(1, double.Parse(Do("pace").Split(' ')[0], CultureInfo.InvariantCulture) / 40);

    /// <summary>Seconds played since this was last asked, as they count on a machine that has time for the game.</summary>
    public double Seconds() => double.Parse(Do("pace").Split(' ')[3], CultureInfo.InvariantCulture);

    public void Shoot(string name)
    {
        Directory.CreateDirectory(Pictures);
        Do($"shot {Path.Combine(Pictures, name + ".png")}");
    }

    /// <summary>Ends the test after so long, and keeps a picture of what went wrong.</summary>
    public void Demand(DateTime end, string complaint)
    {
        if (DateTime.UtcNow < end)
            return;
        Shoot("failure");
        Assert.Fail(complaint);
    }

    /// <summary>Until the game is there. The name of the scene that it begins in.</summary>
    public string FinishBoot()
    {
        Wait("LoadingLogo");
        Do("gone LoadingLogo 60");
        return Do("scene");
    }

    /// <summary>Where whoever knows the game begins: see <see cref="Player.SkipLessons"/>.</summary>
    public void EnterLobby()
    {
        Assert.Equal("Lobby", FinishBoot());
        Wait("LobbyScreen");
        Do("sleep 0.5");
    }

    /// <summary>Ends it as a player does.</summary>
    public void Quit()
    {
        Do("quit");
        WaitForEnd();
    }

    /// <summary>Ends it as the machine does when it shuts down. Ctrl+C does the same, but is ignored where tests run in the background.</summary>
    public void Terminate()
    {
        Process.Start("kill", ["-TERM", $"{process.Id}"]).Dispose();
        WaitForEnd();
    }

    public void WaitForEnd(int exitCode = 0)
    {
        Assert.True(process.WaitForExit(20_000), "The program did not end.");
        Assert.Equal(exitCode, process.ExitCode);
    }

    /// <summary>Ends it as a power cut does.</summary>
    public void Kill()
    {
        process.Kill(entireProcessTree: true);
        process.WaitForExit();
    }

    public void Dispose()
    {
        if (!process.HasExited)
            Kill();
        process.Dispose();
    }

    private string? Answer(TimeSpan patience)
    {
        // The native libraries sometimes write lines of their own.
        var end = DateTime.UtcNow + patience;
        while (DateTime.UtcNow < end)
        {
            var line = process.StandardOutput.ReadLineAsync();
            if (!line.Wait(end - DateTime.UtcNow) || line.Result is null)
                return null;
            if (line.Result.StartsWith("ok", StringComparison.Ordinal) || line.Result.StartsWith("failed", StringComparison.Ordinal))
                return line.Result;
        }
        return null;
    }

    private static string ReadShared(string path)
    {
        using var reader = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return reader.ReadToEnd();
    }

    private static string AssemblyMetadata(string key) =>
        typeof(PlayedGame).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == key).Value!;
}
