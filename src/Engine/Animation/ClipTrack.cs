namespace Sixfold.Engine;

/// <summary>One number of one thing, over time.</summary>
public sealed class ClipTrack
{
    /// <summary>A path or a name below the player's object; empty is the object itself.</summary>
    public string part = "";

    /// <summary>
    /// "position", "rotation", "scale" (also with .x, .y, .z), "active", or any authored field: "CanvasGroup.alpha",
    /// "Image.color.a".
    /// </summary>
    public string field = "";

    /// <summary>Seconds and values.</summary>
    public Curve keys = Curve.Linear;
}
