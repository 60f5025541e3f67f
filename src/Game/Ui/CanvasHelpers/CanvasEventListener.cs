using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Tells others when its rectangle may have changed its size.</summary>
public sealed class CanvasEventListener : Component
{
    public event Action<CanvasEventListener>? RectTransformDimensionsChange;

    public RectTransform? SelfRectTransform => Transform as RectTransform;

    protected override void OnEnable()
    {
        if (SelfRectTransform is { } rect)
            rect.Changed += Tell;
    }

    protected override void OnDisable()
    {
        if (SelfRectTransform is { } rect)
            rect.Changed -= Tell;
    }

    private void Tell(RectTransform rect) => RectTransformDimensionsChange?.Invoke(this);
}
