using System.Diagnostics;

namespace Sixfold.Play;

/// <summary>Without one, no window of the virtual screen can be minimised.</summary>
internal sealed class WindowManager : IDisposable
{
    private readonly string settings = Path.GetTempFileName();
    private readonly Process process;

    public WindowManager()
    {
        // It would ask where to put each window, and hang a title on it.
        File.WriteAllText(settings, "RandomPlacement\nNoTitle\nBorderWidth 0\n");
        // In languages of many letters it asks for fonts that the virtual screen lacks, and ends.
        var start = new ProcessStartInfo("twm", ["-f", settings]) { Environment = { ["LC_ALL"] = "C" } };
        process = Process.Start(start)!;
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        File.Delete(settings);
    }
}
