using System.Diagnostics;

namespace Sixfold.Play;

/// <summary>Without one, no window of the virtual screen can be minimised. It keeps the key F12 for itself, wherever the keyboard is.</summary>
internal sealed class WindowManager : IDisposable
{
    private readonly string settings = Path.GetTempFileName();
    private readonly Process process;

    public WindowManager()
    {
        // It would ask where to put each window, and hang a title on it. A right click beside all windows ends it.
        File.WriteAllText(settings, "RandomPlacement\nNoTitle\nBorderWidth 0\nButton3 = : root : f.quit\n\"F12\" = : all : f.nop\n");
        // In languages of many letters it asks for fonts that the virtual screen lacks, and ends.
        var start = new ProcessStartInfo("twm", ["-f", settings]) { Environment = { ["LC_ALL"] = "C" } };
        process = Process.Start(start)!;
        // It gives the keyboard to whatever lies below the mouse, and would take it from a game that begins beside it.
        Hands.Rest();
    }

    /// <summary>The right button was pressed, and no window took it.</summary>
    public bool HasClick => process.WaitForExit(1000);

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        File.Delete(settings);
    }
}
