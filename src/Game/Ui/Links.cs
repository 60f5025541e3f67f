using System.Collections;
using System.ComponentModel;
using System.Diagnostics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Opens addresses with the player's own programs.</summary>
public static class Links
{
    /// <summary>Seconds in which the program that should open an address may report that it can't.</summary>
    private const double Patience = 5;

    /// <param name="link">The game's own, or checked: some addresses start programs.</param>
    /// <param name="failed">Nothing on this machine opens it.</param>
    public static void Open(string link, Action? failed = null)
    {
        try
        {
            if (Process.Start(new ProcessStartInfo(link) { UseShellExecute = true }) is { } opener)
                World.Current.StartRoutine(Watch(opener, link, failed));
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException)
        {
            Log.Warning($"No program opens {link}: {error.Message}");
            failed?.Invoke();
        }
    }

    /// <summary>Some systems have a program that looks for the right one, and only its end tells that there is none.</summary>
    private static IEnumerator Watch(Process opener, string link, Action? failed)
    {
        using (opener)
        {
            var clock = World.Current.Clock;
            var end = clock.RealNow + Patience;
            while (!opener.HasExited && clock.RealNow < end)
                yield return null;
            if (!opener.HasExited || opener.ExitCode == 0)
                yield break;
            Log.Warning($"No program opens {link}.");
            failed?.Invoke();
        }
    }
}
