using System.Numerics;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>The window's keyboard, mouse and touch screen. The window's own loop has polled them at the end of its last picture.</summary>
internal sealed class WindowInput(World world) : IInputDevice
{
    /// <summary>Seconds between two looks whether the window holds the pointer.</summary>
    private const double HoldInterval = 0.25;

    private static readonly Key[] Keys = Enum.GetValues<Key>();

    private readonly bool[] clicked = new bool[3];

    /// <summary>
    /// Keys that may have come up while another program had the keyboard, as a window manager does for its own: the library goes on holding them
    /// for pressed. They count again with the next press or repeat.
    /// </summary>
    private readonly HashSet<Key> lost = [];

    /// <summary>How many times in a row fewer keys were down on the keyboard than here.</summary>
    private int readsWithFewer;

    private bool isCaptured;

    /// <summary>The pointer may have been beside the window when it was taken, and is to be taken anew as soon as it moves above it.</summary>
    private bool isAwaited;

    private bool wasHere;
    private int readsToSettle;
    private int readsToIgnore;
    private double nextHold;

    private static HostSystem Host => HostSystem.Current;

    public string Clipboard
    {
        get => Raylib.IsWindowReady() ? Raylib.GetClipboardText_() ?? "" : "";
        set
        {
            if (Raylib.IsWindowReady())
                Raylib.SetClipboardText(value);
        }
    }

    public void Read(InputSnapshot into, bool isWriting)
    {
        if (!Raylib.IsWindowReady())
            return;
        ReadKeys(into);
        Host.ReadWriting(into, isWriting && Raylib.IsWindowFocused());
        ReadPointers(into);
    }

    public string TakeComposed() => Host.TakeComposed();

    public void CapturePointer(bool captured)
    {
        if (captured == isCaptured || !Raylib.IsWindowReady())
            return;
        // The library holds the pointer, and lets go of it, only for the window that has the keyboard.
        if (Host.IsKeyboardFree)
            Raylib.SetWindowFocused();
        isCaptured = captured;
        isAwaited = Host.NeedsPointerAbove;
        readsToSettle = captured ? 0 : 2;
        if (captured)
            Raylib.DisableCursor();
        else
            Raylib.EnableCursor();
    }

    public void ForgetClicks()
    {
        Host.ReadClicks(clicked);
        _ = Host.ReadWheel(Vector2.Zero);
        AwaitPointer();
    }

    private void ReadKeys(InputSnapshot into)
    {
        // The news of one that has just come up may still be on its way, and arrives with the next read. Then another may come up, but not for long.
        var held = CountHeld();
        readsWithFewer = held > 0 && Host.KeysDown < held ? readsWithFewer + 1 : 0;
        foreach (var key in Keys)
        {
            if (key == Key.None)
                continue;
            bool isDown = Raylib.IsKeyDown((KeyboardKey)key), isRepeated = Raylib.IsKeyPressedRepeat((KeyboardKey)key);
            if (isDown && readsWithFewer > 3 && !Host.IsDown(key))
                lost.Add(key);
            else if ((!isDown || isRepeated) && lost.Remove(key) && isDown)
                into.Pressed.Add(key);
            if (isDown && !lost.Contains(key))
                into.Keys.Add(key);
            else
                into.Keys.Remove(key);
            if (isRepeated)
                into.Strokes.Add(key);
        }
        // In their order, also those that came up again within the frame: they count as held for one.
        for (var struck = (Key)Raylib.GetKeyPressed(); struck != Key.None; struck = (Key)Raylib.GetKeyPressed())
        {
            if (!Enum.IsDefined(struck))
                continue;
            into.Strokes.Add(struck);
            into.Keys.Add(struck);
            into.Pressed.Add(struck);
            lost.Remove(struck);
        }
        for (var typed = Raylib.GetCharPressed(); typed != 0; typed = Raylib.GetCharPressed())
            if (System.Text.Rune.TryCreate(typed, out var rune))
                into.Typed.Append(rune.ToString());
    }

    /// <summary>Counted anew for each look at the keyboard: keys that come up one after the other would look like a lost one.</summary>
    private int CountHeld()
    {
        var count = 0;
        foreach (var key in Keys)
            if (key != Key.None && Raylib.IsKeyDown((KeyboardKey)key) && !lost.Contains(key))
                count++;
        return count;
    }

    private void ReadPointers(InputSnapshot into)
    {
        // A freed pointer appears in the middle, but with the next events the window hears of where it once was taken.
        if (readsToSettle > 0)
        {
            readsToSettle--;
            Raylib.SetMousePosition(Raylib.GetScreenWidth() / 2, Raylib.GetScreenHeight() / 2);
        }
        HoldPointer();
        Host.ReadClicks(clicked);
        // A click beside the window is none in the game, even if the window lies below the pointer afterwards, as when it is maximised.
        var isHere = isCaptured || Raylib.IsCursorOnScreen();
        for (var i = 0; i < clicked.Length; i++)
            into.Buttons[i] = Raylib.IsMouseButtonDown((Raylib_cs.MouseButton)i) || (clicked[i] && isHere && wasHere);
        wasHere = isHere;
        into.Mouse = ToScreen(Raylib.GetMousePosition());
        var way = Raylib.GetMouseDelta() * (isCaptured ? 1 : WindowPlace.PixelsInPoint) / world.Module<CameraModule>().PixelScale;
        if (readsToIgnore > 0)
            readsToIgnore--;
        else
            into.MouseDelta += way with { Y = -way.Y };
        into.Wheel += Host.ReadWheel(Raylib.GetMouseWheelMoveV());
        var count = Raylib.GetTouchPointCount();
        for (var i = 0; i < count; i++)
            into.Touches.Add((Raylib.GetTouchPointId(i), ToScreen(Raylib.GetTouchPosition(i))));
    }

    /// <summary>
    /// The library asks for the pointer once, when the window gets the keyboard. A window manager that the player has just clicked, or that lets
    /// the window grow back, refuses it then, and the next click would leave the game. Of a pointer that may have been beside the window, the first
    /// motion tells that it is above it by now.
    /// </summary>
    private void HoldPointer()
    {
        if (!isCaptured)
            return;
        var isFocused = Raylib.IsWindowFocused();
        // A compositor may lose sight of a pointer that is held while the window changes, and tells of no motion until it is taken anew.
        var isLost = Host.NeedsPointerAbove && !Raylib.IsCursorOnScreen();
        if (!isFocused || isLost || Raylib.IsWindowResized())
            AwaitPointer();
        var hasCome = isAwaited && readsToIgnore == 0 && Raylib.GetMouseDelta() != default;
        if (!hasCome && world.Clock.RealNow < nextHold)
            return;
        nextHold = world.Clock.RealNow + HoldInterval;
        if (!hasCome && !(isFocused && (isLost || Host.IsPointerFree)))
            return;
        isAwaited &= !hasCome;
        Raylib.EnableCursor();
        Raylib.DisableCursor();
        // The way to the middle must not turn the view.
        readsToIgnore = 2;
    }

    /// <summary>A window that comes back, grows or shrinks below the pointer looks like motion, but isn't the player's.</summary>
    private void AwaitPointer()
    {
        if (Host.NeedsPointerAbove)
            (isAwaited, readsToIgnore) = (true, 2);
    }

    private Vector2 ToScreen(Vector2 point)
    {
        var screen = world.Module<CameraModule>();
        return new Vector2(point.X, Raylib.GetScreenHeight() - point.Y) * WindowPlace.PixelsInPoint / screen.PixelScale;
    }
}
