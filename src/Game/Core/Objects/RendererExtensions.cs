using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>For rectangles on canvases over the screen.</summary>
public static class RendererExtensions
{
    /// <summary>How many corners lie on the screen.</summary>
    public static int CountCornersVisibleFrom(this RectTransform rectTransform)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        var count = 0;
        foreach (var corner in corners)
            if (ScreenArea.Contains(corner))
                count++;
        return count;
    }

    public static bool IsFullyVisibleFrom(this RectTransform rectTransform) => rectTransform.CountCornersVisibleFrom() == 4;

    public static bool IsVisibleFrom(this RectTransform rectTransform) => rectTransform.CountCornersVisibleFrom() > 0;
}
