using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>The parts of a crosshair, evenly around its middle.</summary>
/// <param name="place">The parts are made below it.</param>
/// <param name="center">Null leaves the middle empty.</param>
internal sealed class CrosshairPicture(Transform place, Image? center)
{
    private readonly List<(Image Image, bool IsStatic)> parts = [];

    public void Show(CrosshairData data)
    {
        foreach (var part in parts)
            part.Image.Owner.Destroy();
        parts.Clear();
        place.LocalScale = new Vector3(data.LocalScale, 1);
        place.LocalAngles = new Vector3(0, 0, data.AngleOffset);
        if (center is not null)
            ShowSprite(center, data.CenterCrosshair);
        for (var i = 0; i < data.Crosshairs.Count; i++)
        {
            var part = new SceneObject("Part", place).Add<Image>();
            part.CatchesPointer = false;
            part.Transform.LocalAngles = new Vector3(0, 0, -360f * i / data.Crosshairs.Count);
            ShowSprite(part, data.Crosshairs[i].Sprite);
            parts.Add((part, data.Crosshairs[i].Static));
        }
    }

    /// <param name="distance">Reference pixels from the middle to each part at rest.</param>
    /// <param name="spread">Further ones, to those that move apart.</param>
    /// <param name="color">Of all parts.</param>
    public void Draw(float distance, float spread, Color color)
    {
        center?.Color = color;
        for (var i = 0; i < parts.Count; i++)
        {
            var (image, isStatic) = parts[i];
            image.Color = color;
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / parts.Count);
            image.Rect.AnchoredPosition = new Vector2(sin, cos) * (isStatic ? distance : distance + spread);
        }
    }

    private static void ShowSprite(Image image, Sprite? sprite)
    {
        image.Owner.SetActive(sprite is not null);
        image.Sprite = sprite;
        image.SetNativeSize();
    }
}
