using Sixfold.Engine;

namespace Sixfold.Game.Core;

public static class ImageUtils
{
    public static void SetSprite(this Image target, Sprite? sprite) => target.Sprite = sprite;

    public static void SetColor(this Image target, Color color) => target.Color = color;
}
