namespace Sixfold.Engine;

/// <summary>How the window opens.</summary>
public sealed record WindowOptions
{
    public string Title { get; init; } = "";

    /// <summary>Pixels; more where the player has the system show everything larger, and fewer on a smaller screen, unless the window is hidden.</summary>
    public int Width { get; init; } = 1280;

    /// <inheritdoc cref="Width"/>
    public int Height { get; init; } = 720;

    /// <summary>The player chose the size: nothing is taken off for the window's frame and the system's bar.</summary>
    public bool IsSizeChosen { get; init; }

    /// <summary>Draws without showing itself, for pictures made by tools and tests. Still needs a display.</summary>
    public bool IsHidden { get; init; }

    public bool IsFullscreen { get; init; }

    /// <summary>Waits for the screen's own rhythm as well as for <see cref="GameWindow.FrameRate"/>.</summary>
    public bool WaitsForScreen { get; init; }
}
