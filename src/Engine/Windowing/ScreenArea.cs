namespace Sixfold.Engine;

/// <summary>A rectangle on the desktop, whose screens lie beside each other: pixels from the upper left.</summary>
public readonly record struct ScreenArea(int X, int Y, int Width, int Height)
{
    private (int X, int Y) Middle => (X + Width / 2, Y + Height / 2);

    /// <summary>
    /// The screen that a window covers after screens were changed: the one that begins where the window does, as one that became smaller
    /// may no longer hold the window's middle; else the nearest.
    /// </summary>
    /// <param name="screens">At least one.</param>
    public ScreenArea ToCover(IReadOnlyList<ScreenArea> screens)
    {
        foreach (var screen in screens)
            if (screen.X == X && screen.Y == Y)
                return screen;
        return Nearest(screens);
    }

    /// <summary>This place for a window, or the middle of the nearest screen if it lies on none or is too large for it.</summary>
    /// <param name="screens">At least one.</param>
    /// <param name="bars">Height that the window's frame and the system's bar need beside it. None where the player chose the size himself.</param>
    public ScreenArea OnOneOf(IReadOnlyList<ScreenArea> screens, int bars = 0)
    {
        var screen = Nearest(screens);
        if (screen.DistanceTo(Middle) == 0 && Width <= screen.Width && Height + bars <= screen.Height)
            return this;
        // Bars need room below and above it: on a small screen a fourteenth each.
        var (width, height) = (Math.Min(Width, screen.Width * 6 / 7), Math.Min(Height, screen.Height * 6 / 7));
        return new ScreenArea(screen.X + (screen.Width - width) / 2, screen.Y + (screen.Height - height) / 2, width, height);
    }

    private ScreenArea Nearest(IReadOnlyList<ScreenArea> screens)
    {
        var middle = Middle;
        return screens.MinBy(screen => screen.DistanceTo(middle));
    }

    /// <summary>0 inside.</summary>
    private long DistanceTo((int X, int Y) point)
    {
        long x = point.X - Math.Clamp(point.X, X, X + Width - 1), y = point.Y - Math.Clamp(point.Y, Y, Y + Height - 1);
        return x * x + y * y;
    }
}
