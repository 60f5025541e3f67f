using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Sixfold.Play;

/// <summary>Mouse and keyboard as the window system knows them. Orders to the program reach deeper and prove less.</summary>
internal static class Hands
{
    /// <summary>Clicks the middle of a thing with the real mouse.</summary>
    public static void Click(PlayedGame game, string name)
    {
        PointAt(game, name);
        Click();
    }

    /// <summary>Clicks whatever lies below the mouse.</summary>
    public static void Click()
    {
        // A hand rests before it presses, or two clicks at one place would be a double click, and holds for a moment.
        Thread.Sleep(300);
        Do("mousedown", "1");
        Thread.Sleep(100);
        Do("mouseup", "1");
    }

    public static void PointAt(PlayedGame game, string name)
    {
        var place = game.Do($"place {name}").Split(' ');
        // Another player's window may lie over it.
        Do([.. WindowOf(game), "windowraise", "%1", "mousemove", "--window", "%1", .. place]);
    }

    /// <summary>Clicks in the screen's corner, and points at a thing in the same moment.</summary>
    public static void ClickBeside(PlayedGame game, string name)
    {
        var place = game.Do($"place {name}").Split(' ');
        Do("mousemove", "1910", "1070");
        Thread.Sleep(300);
        Do([.. WindowOf(game), "mousedown", "1", "mouseup", "1", "mousemove", "--window", "%1", .. place]);
    }

    /// <summary>Strikes keys one after the other, by their names in the window system.</summary>
    public static void Strike(params string[] keys)
    {
        Do("search", "--sync", "--onlyvisible", "--name", "^Sixfold$", "windowfocus", "--sync", "%1");
        foreach (var key in keys)
        {
            Do("keydown", key);
            Thread.Sleep(100);
            Do("keyup", key);
            Thread.Sleep(100);
        }
    }

    /// <summary>Writes a text into the field that was clicked, and ends it with Enter.</summary>
    public static void Write(PlayedGame game, string text)
    {
        Do([.. WindowOf(game), "windowfocus", "--sync", "%1"]);
        Do("type", "--delay", "60", text);
        Thread.Sleep(100);
        Do("key", "--delay", "100", "Return");
    }

    public static void Press(string key) => Do("keydown", key);

    public static void Release(string key) => Do("keyup", key);

    /// <summary>Lets go of one key in each frame.</summary>
    public static void ReleaseInTurn(params string[] keys) => Do([.. keys.SelectMany(static key => (string[])["keyup", key, "sleep", "0.017"])]);

    /// <param name="button">1 is left, 3 right.</param>
    public static void Hold(int button) => Do("mousedown", $"{button}");

    /// <inheritdoc cref="Hold"/>
    public static void LetGo(int button) => Do("mouseup", $"{button}");

    /// <summary>Turns the wheel towards the hand, by all notches at once.</summary>
    public static void Turn(int notches) => Do("click", "--repeat", $"{notches}", "--delay", "0", "5");

    /// <summary>Puts the mouse where each window covers the screen.</summary>
    public static void Rest() => Do("mousemove", "960", "540");

    /// <summary>Moves the mouse by so many counts to the right and down.</summary>
    public static void Push(int right, int down) => Do("mousemove_relative", "--", $"{right}", $"{down}");

    /// <summary>How far the mouse is from the screen's left edge, in pixels.</summary>
    public static int FromLeft()
    {
        using var tool = Process.Start(new ProcessStartInfo("xdotool", "getmouselocation") { RedirectStandardOutput = true })!;
        // As "x:960 y:540 …".
        return int.Parse(tool.StandardOutput.ReadToEnd().Split(' ')[0][2..], CultureInfo.InvariantCulture);
    }

    /// <summary>Minimises the player's window. Needs a <see cref="WindowManager"/>.</summary>
    public static void Minimise(PlayedGame game) => Do([.. WindowOf(game), "windowminimize", "--sync", "%1"]);

    public static void Restore(PlayedGame game) => Do("search", "--all", "--pid", $"{game.Id}", "--name", "^Sixfold$", "windowmap", "--sync", "%1");

    /// <summary>Whether a program holds the pointer. Only a try tells.</summary>
    public static bool IsPointerHeld()
    {
        var display = XOpenDisplay(0);
        var isHeld = XGrabPointer(display, XDefaultRootWindow(display), 1, 0, 1, 1, 0, 0, 0) != 0;
        // Lets go of it, too.
        _ = XCloseDisplay(display);
        return isHeld;
    }

    private static string[] WindowOf(PlayedGame game) => ["search", "--sync", "--onlyvisible", "--all", "--pid", $"{game.Id}", "--name", "^Sixfold$"];

    private static void Do(params string[] words)
    {
        using var tool = Process.Start("xdotool", words);
        Assert.True(tool.WaitForExit(20_000) && tool.ExitCode == 0, $"xdotool {string.Join(' ', words)} failed.");
    }

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern int XCloseDisplay(nint display);

    [DllImport("libX11.so.6")]
    private static extern nuint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XGrabPointer(nint display, nuint window, int ownerEvents, uint events, int pointerMode, int keyboardMode, nuint confineTo, nuint cursor, nuint time);
}
