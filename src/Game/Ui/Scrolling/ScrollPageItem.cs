using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A page of a carousel: larger, brighter and in front the nearer it is to the middle.</summary>
public sealed class ScrollPageItem : DIBehaviour
{
    public RectTransform? thisRect;
    public CanvasGroup? group;

    /// <summary>Lifts the page out of the order of its siblings.</summary>
    public Canvas? canvas;

    public Button? button;

    /// <summary>Size of the page in the middle; none gets smaller than 1.</summary>
    public float sizeItemOnTop = 1.7f;

    /// <summary>At the viewport's width divided by this, a page no longer stands out.</summary>
    public float changeSizeStartedValue = 2;

    public int topOrder = 1;
    public int belowOrder = 2;

    private RectTransform? parentRect;

    private RectTransform Rect => thisRect ?? (RectTransform)Transform;

    public void SetItemSetting(RectTransform viewport, int topOrder, int belowOrder) =>
        (parentRect, this.topOrder, this.belowOrder) = (viewport, topOrder, belowOrder);

    /// <summary>1 in the viewport's middle, falling to both sides, below 0 far out.</summary>
    public float ChangeCoefElement()
    {
        var width = parentRect.Exists() ? parentRect.Size.X : 0;
        return width <= 0 ? 1 : 1 - MathF.Abs(parentRect!.Position.X - Rect.Position.X) / (width / changeSizeStartedValue);
    }

    public void UpdateScale()
    {
        var size = Math.Max(ChangeCoefElement() * sizeItemOnTop, 1);
        Rect.LocalScale = new Vector3(size, size, Rect.LocalScale.Z);
    }

    public void UpdateAlpha()
    {
        if (group.Exists())
            group.Alpha = Math.Clamp(ChangeCoefElement(), 0.5f, 1);
    }

    public void UpdateSortingOrder()
    {
        if (Rect.LocalScale.X > sizeItemOnTop * 0.5f)
            ElementOnTop();
        else
            ElementFromBelow();
    }

    public void ElementOnTop() => SetOrder(topOrder, isOwn: true);

    public void ElementFromBelow() => SetOrder(belowOrder, isOwn: false);

    private void SetOrder(int order, bool isOwn)
    {
        if (canvas.Exists())
            (canvas.Order, canvas.OverridesOrder) = (order, isOwn);
    }
}
