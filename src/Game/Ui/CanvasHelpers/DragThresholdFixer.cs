using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Lets drags begin after the same way on every screen.</summary>
public sealed class DragThresholdFixer : Component
{
    public Canvas? myCanvas;

    /// <summary>Reference pixels.</summary>
    public float pixelDragThreshold = 5;

    protected override void OnCreate() => World.Module<PointerModule>().DragThreshold = pixelDragThreshold * (myCanvas?.ScaleFactor ?? 1);
}
