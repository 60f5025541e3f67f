using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

public static class TransformUtils
{
    public static void SetLocalPositionX(this Transform target, float val) => target.LocalPosition = target.LocalPosition with { X = val };

    public static void SetLocalPositionY(this Transform target, float val) => target.LocalPosition = target.LocalPosition with { Y = val };

    public static void SetLocalPositionZ(this Transform target, float val) => target.LocalPosition = target.LocalPosition with { Z = val };

    public static void SetLocalPosition(this Transform target, float x, float y) => target.LocalPosition = new Vector3(x, y, target.LocalPosition.Z);

    public static float GetScaleY(this Transform target) => target.LocalScale.Y;

    public static void SetScaleY(this Transform target, float val) => target.LocalScale = target.LocalScale with { Y = val };

    /// <summary>A direct child, else the first match below the children, each with all below it in turn.</summary>
    public static Transform? FindDeepChild(this Transform aParent, string aName) => aParent.Owner.FindDeep(aName)?.Transform;

    public static void DestroyChildren(Transform target) => target.DestroyChildren();

    /// <summary>How many corners of a rectangle in the world the camera sees on the screen.</summary>
    public static int CountCornersVisibleFrom(this RectTransform rectTransform, Camera camera)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        var count = 0;
        foreach (var corner in corners)
            if (ScreenArea.Contains(camera.WorldToScreen(corner)))
                count++;
        return count;
    }

    public static bool IsFullyVisibleFrom(this RectTransform rectTransform, Camera camera) => rectTransform.CountCornersVisibleFrom(camera) == 4;

    public static bool IsVisibleFrom(this RectTransform rectTransform, Camera camera) => rectTransform.CountCornersVisibleFrom(camera) > 0;

    /// <summary>X and Y of the lower left corner, then width and height, on a canvas over the screen.</summary>
    public static Vector4 GetScreenCoordinates(this RectTransform uiElement)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        uiElement.GetWorldCorners(corners);
        return new Vector4(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
    }

    /// <summary>At least one corner lies on the screen. For canvases over the screen, whatever the camera.</summary>
    public static bool IsPartlyVisible(this RectTransform rectTransform, Camera? camera = null) => rectTransform.IsVisibleFrom();
}
