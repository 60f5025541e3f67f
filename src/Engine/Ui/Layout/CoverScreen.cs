using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Grows with its shape until it reaches both sides of the screen. Hangs in the middle, as high as any screen.</summary>
public sealed class CoverScreen : Component
{
    protected internal override void OnEnable() => Cover();

    protected internal override void OnFrame() => Cover();

    private void Cover()
    {
        var width = World.Module<CameraModule>().ScreenSize.X;
        if (Transform is RectTransform rect && rect.Size.X < width)
            rect.SetSize(new Vector2(width, width * rect.Size.Y / rect.Size.X));
    }
}
