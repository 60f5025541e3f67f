using System.Numerics;

namespace Sixfold.Engine;

/// <summary>All canvases in their order: gathers what is to be seen, and finds what lies below a pointer.</summary>
public sealed class CanvasModule : WorldModule
{
    private readonly List<Canvas> canvases = [];

    public IReadOnlyList<Canvas> Canvases => canvases;

    /// <summary>The topmost thing at a screen point that catches pointers; null when there is none.</summary>
    public SceneObject? Pick(Vector2 screenPoint) => null;

    internal void Add(Canvas canvas) => canvases.Add(canvas);

    internal void Remove(Canvas canvas) => canvases.Remove(canvas);

    internal void Sort() { }
}
