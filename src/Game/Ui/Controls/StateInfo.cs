using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Where a part of a panel lies in one of its states. A pair of zeros leaves its two edges where they are.</summary>
public sealed class StateInfo
{
    public RectTransform? element;
    public Vector2 left_top;
    public Vector2 right_bottom;
    public bool is_visible;

    public void Apply()
    {
        if (!element.Exists())
            return;
        if (left_top != Vector2.Zero)
        {
            element.SetLeft(left_top.X);
            element.SetTop(left_top.Y);
        }
        if (right_bottom != Vector2.Zero)
        {
            element.SetRight(right_bottom.X);
            element.SetBottom(right_bottom.Y);
        }
        element.Owner.SetActive(is_visible);
    }
}
