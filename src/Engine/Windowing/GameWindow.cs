using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>
/// The window that a world is played in, and the loop that steps it. Open it before the world's first step and close it after
/// the world, as the pictures on the graphics card live in it. One per process.
/// </summary>
public sealed class GameWindow : IDisposable
{
    /// <summary>How often a game that rests looks whether its window is back, in seconds.</summary>
    private const double RestWait = 0.05;

    /// <summary>Seconds between two frames while the window isn't visible.</summary>
    private const double UnseenFrame = 1 / 30.0;

    private readonly Stopwatch watch = new();
    private bool hasFocus = true;
    private bool isPaused;
    private Action? afterFrame;
    private FullScreen? fullScreen;

    public GameWindow(WindowOptions options)
    {
        if (Raylib.IsWindowReady())
            throw new InvalidOperationException("There is a window already.");
        // Opening one without a display ends the process.
        if (!HostSystem.Current.HasDisplay)
            throw new InvalidOperationException("No window could be opened: there is no display. A Wayland session needs XWayland for it.");
        HostSystem.Current.PrepareWindow();
        // Else the library itself would stand still while the window is minimised.
        var flags = ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow;
        if (options.IsHidden) flags |= ConfigFlags.HiddenWindow;
        if (options.WaitsForScreen) flags |= ConfigFlags.VSyncHint;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(flags);
        GraphicsCheck.Begin();
        Raylib.InitWindow(options.Width, options.Height, options.Title);
        GraphicsCheck.End();
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException(GraphicsCheck.Refusal);
        if (!RenderModule.HasGraphicsCard)
            DriverMemory.Keep();
        // Escape belongs to the game.
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(640, 360);
        if (!options.IsHidden)
            WindowPlace.Fit(hasBars: !options.IsSizeChosen);
        IsFullscreen = options.IsFullscreen;
    }

    /// <summary>Most frames in a second; 0 knows no limit.</summary>
    public int FrameRate
    {
        get;
        set
        {
            field = value;
            Raylib.SetTargetFPS(value);
        }
    }

    /// <summary>Pixels.</summary>
    public Vector2 Size => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// <summary>Covers the whole screen without changing its mode.</summary>
    public bool IsFullscreen
    {
        get => fullScreen is not null;
        set
        {
            if (value == IsFullscreen)
                return;
            fullScreen?.Leave();
            fullScreen = value ? new FullScreen() : null;
        }
    }

    /// <summary>Stands for the window in the task bar and among the others, from now on. Best a vector picture, as it shows in many sizes.</summary>
    public void ShowIcon(Sprite picture) => WindowIcon.Show(picture.Source);

    /// <summary>Plays until the world quits or the window is closed.</summary>
    /// <param name="world">What is played.</param>
    /// <param name="afterFrame">Called while each frame's picture is still there.</param>
    public void Run(World world, Action? afterFrame = null)
    {
        this.afterFrame = afterFrame;
        watch.Restart();
        while (!world.IsQuitting)
        {
            if (Raylib.WindowShouldClose())
            {
                world.Quit();
                return;
            }
            TellChanges(world);
            fullScreen?.Follow();
            if (isPaused)
            {
                Raylib.WaitTime(RestWait);
                Raylib.PollInputEvents();
                // The time away doesn't count.
                watch.Restart();
                continue;
            }
            var seconds = (float)watch.Elapsed.TotalSeconds;
            watch.Restart();
            if (Raylib.IsWindowMinimized())
                StepUnseen(world, seconds);
            else
                Step(world, seconds);
        }
    }

    /// <summary>One frame by hand: steps the world, shows what it drew and takes in the next input.</summary>
    public void Step(World world, float seconds)
    {
        world.Module<CameraModule>().PixelSize = Size;
        // What draws and what listens has to be there even when nothing in the game has asked for it yet.
        world.Module<RenderModule>();
        world.Module<InputModule>();
        Raylib.BeginDrawing();
        world.Step(seconds);
        afterFrame?.Invoke();
        Raylib.EndDrawing();
    }

    private void StepUnseen(World world, float seconds)
    {
        world.Step(seconds, isSeen: false);
        afterFrame?.Invoke();
        Raylib.PollInputEvents();
        Raylib.WaitTime(Math.Max(0, UnseenFrame - watch.Elapsed.TotalSeconds));
    }

    public void Dispose()
    {
        if (!Raylib.IsWindowReady())
            return;
        Raylib.CloseWindow();
        Gl.OnWindowClosed();
    }

    private void TellChanges(World world)
    {
        if (hasFocus != Raylib.IsWindowFocused())
            world.TellFocus(hasFocus = !hasFocus);
        HostSystem.Current.HideKeyHelp(hasFocus && world.Module<InputModule>().IsPointerCaptured);
        if (isPaused == (Raylib.IsWindowMinimized() && world.MayRest))
            return;
        world.TellPause(isPaused = !isPaused);
        world.Module<InputModule>().ForgetClicks();
    }
}
