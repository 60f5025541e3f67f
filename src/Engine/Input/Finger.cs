using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// A finger on the screen, or the mouse with its left button held. The same object lives from press to release; positions
/// are reference pixels from the lower left.
/// </summary>
public sealed class Finger
{
    /// <summary>The mouse's; touching fingers count from 0.</summary>
    public const int MouseId = -1;

    internal Finger(int id, Vector2 position, double time)
    {
        Id = id;
        Position = PreviousPosition = StartPosition = position;
        StartTime = time;
    }

    public int Id { get; }

    /// <summary>Follows the finger while it is down, then stays where it left.</summary>
    public Vector2 Position { get; internal set; }

    public Vector2 StartPosition { get; }

    /// <summary>Way of this frame.</summary>
    public Vector2 Delta => Position - PreviousPosition;

    public bool IsDown { get; internal set; } = true;

    /// <summary>True in the frame of the press only.</summary>
    public bool IsNew { get; internal set; } = true;

    /// <summary>True when the press landed on something of the interface that catches pointers.</summary>
    public bool BeganOverUi { get; internal set; }

    /// <summary>True once it went farther than the drag threshold; it is no tap any more.</summary>
    public bool HasMoved { get; internal set; }

    /// <summary>It is the mouse, and didn't come up by the player's hand: the game has captured it, or he went to another window. It chooses nothing then.</summary>
    public bool IsTakenAway { get; internal set; }

    /// <summary>Of a double click.</summary>
    internal bool IsSecondHalf { get; set; }

    internal Vector2 PreviousPosition { get; set; }

    internal double StartTime { get; }
}
