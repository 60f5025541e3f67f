using System.ComponentModel;
using System.Diagnostics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Opens addresses with the player's own programs.</summary>
public static class Links
{
    /// <param name="link">The game's own, or checked: some addresses start programs.</param>
    public static void Open(string link)
    {
        try
        {
            Process.Start(new ProcessStartInfo(link) { UseShellExecute = true })?.Dispose();
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException)
        {
            Log.Warning($"No program opens {link}: {error.Message}");
        }
    }
}
