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
    private readonly ScreenArea window = WindowPlace.Current;

    private long lastLook = Stopwatch.GetTimestamp();

    /// <summary>Covers the screen that the window is on.</summary>
    public FullScreen()
    {
        HostSystem.Current.HideBars(true);
        Raylib.ToggleBorderlessWindowed();
    }

    /// <summary>Called between frames.</summary>
    public void Follow()
    {
        if (Raylib.IsWindowMinimized())
            return;
        // The library keeps the window on top, where it would hide the one that the player changes to. Where no bars lie in front it never stays
        // there: Windows and GNOME put a window that gives this up before all others once more.
        bool belongsOnTop = HostSystem.Current.HasBarsInFront && Raylib.IsWindowFocused(), isOnTop = Raylib.IsWindowState(ConfigFlags.TopmostWindow);
        if (belongsOnTop && !isOnTop)
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else if (!belongsOnTop && isOnTop)
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        if (Stopwatch.GetElapsedTime(lastLook) < LookInterval)
            return;
        lastLook = Stopwatch.GetTimestamp();
        // A window manager may not have known the window yet.
        if (HostSystem.Current.HasBarsInFront)
            HostSystem.Current.HideBars(true);
        if (WindowPlace.Screens() is { Count: > 0 } screens && WindowPlace.Current.ToCover(screens) is var screen && screen != WindowPlace.Current)
            WindowPlace.Current = screen;
    }

    /// <summary>Back to where the window was, if that is still on a screen.</summary>
    public void Leave()
    {
        // A held pointer may lie where the smaller window won't be, and would tell it of no motion. One that is let go comes to the middle.
        var isHeld = HostSystem.Current.NeedsPointerAbove && Raylib.IsCursorHidden();
        if (isHeld)
            Raylib.EnableCursor();
        Raylib.ToggleBorderlessWindowed();
        HostSystem.Current.HideBars(false);
        if (isHeld)
            Raylib.DisableCursor();
        if (WindowPlace.Screens() is { Count: > 0 } screens && window.OnOneOf(screens) is var place && place != window)
            WindowPlace.Current = place;
    }
}
