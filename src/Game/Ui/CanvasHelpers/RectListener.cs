using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Tells others when its rectangle may have changed its size.</summary>
/// <typeparam name="TSelf">The class itself: listeners get to know who tells.</typeparam>
public abstract class RectListener<TSelf> : Component where TSelf : RectListener<TSelf>
{
    public event Action<TSelf>? RectTransformDimensionsChange;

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

    private void Tell(RectTransform rect) => RectTransformDimensionsChange?.Invoke((TSelf)this);
}
