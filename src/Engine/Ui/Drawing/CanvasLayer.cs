using System.Numerics;

namespace Sixfold.Engine;

/// <summary>What is drawn in one go: a canvas, or a part of one with an order of its own.</summary>
internal sealed class CanvasLayer
{
    public Canvas Root { get; set; } = null!;

    public Camera? SeenBy { get; set; }

    public int Order { get; set; }

    public List<CanvasItem> Items { get; } = [];

    /// <summary>The first is no mask at all.</summary>
    public List<ClipArea> Clips { get; } = [];

    /// <summary>Controls that give way: the middle in the canvas's space, and the size. The first stands for none.</summary>
    public List<Vector3> Squeezes { get; } = [];

    /// <summary>Something on it hides all that was drawn before.</summary>
    public bool CoversScreen { get; set; }

    /// <summary>A screen point in the canvas's space; null when it looks past a canvas in the world.</summary>
    public Vector2? ToCanvas(Vector2 screenPoint) => Root.IsInWorld ? ((RectTransform)Root.Transform).ScreenToLocal(screenPoint, Root) : screenPoint;
}

/// <param name="Clip">Index of the area it is seen in.</param>
/// <param name="IsDead">Part of a control that is switched off.</param>
/// <param name="Squeeze">Index of the control that gives way with it, 0 for none.</param>
internal readonly record struct CanvasItem(Graphic Graphic, float Alpha, int Clip, int Squeeze, bool CatchesPointer, bool IsDead);
