using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>Where the window lies among the screens.</summary>
internal static class WindowPlace
{
    /// <summary>Height of a window's title and the system's bar together, where the player has the system show everything at its usual size.</summary>
    private const int Bars = 72;

    public static ScreenArea Current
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

    /// <summary>2 on most screens of a Mac, where windows and the mouse are measured in points.</summary>
    public static float PixelsInPoint => Raylib.GetRenderHeight() / (float)Math.Max(1, Raylib.GetScreenHeight());

    public static List<ScreenArea> Screens()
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

    /// <summary>
    /// Makes the window as large as the player has the system show everything, which a Mac does by itself, and smaller where the screen has no room
    /// for it.
    /// </summary>
    /// <param name="hasBars">Its frame and the system's bar need room, too.</param>
    public static void Fit(bool hasBars)
    {
        if (Screens() is not { Count: > 0 } screens)
            return;
        // Systems offer quarters. What is in between only tells how exactly a screen knows its own size.
        var scale = Math.Max(1, MathF.Round(Raylib.GetWindowScaleDPI().Y / PixelsInPoint * 4) / 4);
        var now = Current;
        var (width, height) = ((int)(now.Width * scale), (int)(now.Height * scale));
        var place = new ScreenArea(now.X - (width - now.Width) / 2, now.Y - (height - now.Height) / 2, width, height).OnOneOf(screens, hasBars ? (int)(Bars * scale) : 0);
        if (place != now)
            Current = place;
    }
}
