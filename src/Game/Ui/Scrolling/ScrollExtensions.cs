using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Only for whoever builds on the game, which itself uses <c>ScrollManager</c>.</summary>
public static class ScrollExtensions
{
    /// <summary>Brings a thing inside the content to the view's pivot, along the axes that the view scrolls.</summary>
    public static void SnapTo(this ScrollView scroll, RectTransform child)
    {
        Canvas.LayOutNow();
        var view = scroll.Transform;
        var content = view.ToLocal(scroll.Content.Position);
        var target = content - view.ToLocal(child.Position);
        scroll.Content.AnchoredPosition = new Vector2(scroll.Horizontal ? target.X : content.X, scroll.Vertical ? target.Y : content.Y);
    }
}
