using System.Numerics;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>The window's keyboard, mouse and touch screen. The window's own loop has polled them at the end of its last picture.</summary>
internal sealed class WindowInput(World world) : IInputDevice
{
    private static readonly Key[] Keys = Enum.GetValues<Key>();

    private readonly bool[] clicked = new bool[3];

    private bool isCaptured;
    private int readsToSettle;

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

    public void Read(InputSnapshot into)
    {
        if (!Raylib.IsWindowReady())
            return;
        ReadKeys(into);
        ReadPointers(into);
    }

    public void CapturePointer(bool captured)
    {
        if (captured == isCaptured || !Raylib.IsWindowReady())
            return;
        // The library holds the pointer, and lets go of it, only for the window that has the keyboard.
        if (Host.IsKeyboardFree)
            Raylib.SetWindowFocused();
        isCaptured = captured;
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
    }

    private static void ReadKeys(InputSnapshot into)
    {
        foreach (var key in Keys)
        {
            if (key == Key.None)
                continue;
            if (Raylib.IsKeyDown((KeyboardKey)key))
                into.Keys.Add(key);
            else
                into.Keys.Remove(key);
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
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
        }
        for (var typed = Raylib.GetCharPressed(); typed != 0; typed = Raylib.GetCharPressed())
            if (System.Text.Rune.TryCreate(typed, out var rune))
                into.Typed.Append(rune.ToString());
    }

    private void ReadPointers(InputSnapshot into)
    {
        // A freed pointer appears in the middle, but with the next events the window hears of where it once was taken.
        if (readsToSettle > 0)
        {
            readsToSettle--;
            Raylib.SetMousePosition(Raylib.GetScreenWidth() / 2, Raylib.GetScreenHeight() / 2);
        }
        Host.ReadClicks(clicked);
        var isHere = isCaptured || Raylib.IsCursorOnScreen();
        for (var i = 0; i < clicked.Length; i++)
            into.Buttons[i] = Raylib.IsMouseButtonDown((Raylib_cs.MouseButton)i) || (clicked[i] && isHere);
        into.Mouse = ToScreen(Raylib.GetMousePosition());
        var way = Raylib.GetMouseDelta() * (isCaptured ? 1 : WindowPlace.PixelsInPoint) / world.Module<CameraModule>().PixelScale;
        into.MouseDelta += way with { Y = -way.Y };
        into.Wheel += Host.ReadWheel(Raylib.GetMouseWheelMoveV());
        var count = Raylib.GetTouchPointCount();
        for (var i = 0; i < count; i++)
            into.Touches.Add((Raylib.GetTouchPointId(i), ToScreen(Raylib.GetTouchPosition(i))));
    }

    private Vector2 ToScreen(Vector2 point)
    {
        var screen = world.Module<CameraModule>();
        return new Vector2(point.X, Raylib.GetScreenHeight() - point.Y) * WindowPlace.PixelsInPoint / screen.PixelScale;
    }
}
