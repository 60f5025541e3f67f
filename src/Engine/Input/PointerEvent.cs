using System.Numerics;

namespace Sixfold.Engine;

/// <summary>One pointer's story from press to release, handed to the components it touches. Reused between frames: don't keep it.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger's id; <see cref="Finger.MouseId"/> for the mouse, -2 and -3 for its right and middle button.</summary>
    public int PointerId { get; internal set; }

    public MouseButton Button { get; internal set; }

    /// <summary>Reference pixels from the screen's lower left.</summary>
    public Vector2 Position { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>Way since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Notches of the wheel.</summary>
    public Vector2 Scroll { get; internal set; }

    /// <summary>The topmost thing below the pointer; null over the bare scene.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>What took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What is being dragged.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Set false in a drag's beginning to have it begin at once, without way.</summary>
    public bool NeedsThreshold { get; set; } = true;

    /// <summary>Set by what begins to be dragged when it rather leaves that to something around it.</summary>
    public bool PassesDragOn { get; set; }

    /// <summary>
    /// Set by a handler that wants the release not to count as a click, and where the mouse came up by itself, as when the player goes to another
    /// window.
    /// </summary>
    public bool IsClickCancelled { get; set; }
}
