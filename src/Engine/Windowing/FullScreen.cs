using System.Diagnostics;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>
/// The window while it covers a whole screen: keeps to that screen when its resolution changes or it is switched off, and lets
/// other windows come before it while the player uses them.
/// </summary>
internal sealed class FullScreen
{
    private static readonly TimeSpan LookInterval = TimeSpan.FromSeconds(1);

    /// <summary>Where the window was before.</summary>
    private readonly ScreenArea window = Place;

    private long lastLook = Stopwatch.GetTimestamp();

    /// <summary>Covers the screen that the window is on.</summary>
    public FullScreen() => Raylib.ToggleBorderlessWindowed();

    private static ScreenArea Place
    {
        get
        {
            var corner = Raylib.GetWindowPosition();
            return new ScreenArea((int)corner.X, (int)corner.Y, Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        }
        set
        {
            Raylib.SetWindowSize(value.Width, value.Height);
            Raylib.SetWindowPosition(value.X, value.Y);
        }
    }

    /// <summary>Called between frames.</summary>
    public void Follow()
    {
        if (Raylib.IsWindowMinimized())
            return;
        // The library keeps the window on top, where it would hide the one that the player changes to.
        bool hasFocus = Raylib.IsWindowFocused(), isOnTop = Raylib.IsWindowState(ConfigFlags.TopmostWindow);
        if (hasFocus && !isOnTop)
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else if (!hasFocus && isOnTop)
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        if (Stopwatch.GetElapsedTime(lastLook) < LookInterval)
            return;
        lastLook = Stopwatch.GetTimestamp();
        if (Screens() is { Count: > 0 } screens && Place.ToCover(screens) is var screen && screen != Place)
            Place = screen;
    }

    /// <summary>Back to where the window was, if that is still on a screen.</summary>
    public void Leave()
    {
        Raylib.ToggleBorderlessWindowed();
        if (Screens() is { Count: > 0 } screens && window.OnOneOf(screens) is var place && place != window)
            Place = place;
    }

    private static List<ScreenArea> Screens()
    {
        var screens = new List<ScreenArea>();
        for (var i = 0; i < Raylib.GetMonitorCount(); i++)
        {
            var corner = Raylib.GetMonitorPosition(i);
            var screen = new ScreenArea((int)corner.X, (int)corner.Y, Raylib.GetMonitorWidth(i), Raylib.GetMonitorHeight(i));
            if (screen is { Width: > 0, Height: > 0 })
                screens.Add(screen);
        }
        return screens;
    }
}
