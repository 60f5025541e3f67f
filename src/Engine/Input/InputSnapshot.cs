using System.Numerics;

namespace Sixfold.Engine;

/// <summary>What devices say at the start of a frame. One snapshot is reused.</summary>
internal sealed class InputSnapshot
{
    public readonly HashSet<Key> Keys = [];

    /// <summary>Keys that went down since the last frame, also those that are up again.</summary>
    public readonly HashSet<Key> Pressed = [];

    /// <summary>Keys that went down since the last frame or repeat while held, in order.</summary>
    public readonly List<Key> Strokes = [];

    public readonly bool[] Buttons = new bool[3];

    /// <summary>Touching fingers by id, in reference pixels.</summary>
    public readonly List<(int Id, Vector2 Position)> Touches = [];

    public readonly System.Text.StringBuilder Typed = new();

    public Vector2 Mouse;

    /// <summary>Way of the mouse, also while captured.</summary>
    public Vector2 MouseDelta;

    public Vector2 Wheel;

    public void BeginFrame()
    {
        Pressed.Clear();
        Strokes.Clear();
        Touches.Clear();
        Typed.Clear();
        MouseDelta = Wheel = Vector2.Zero;
    }
}
