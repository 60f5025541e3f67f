using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Grows with its shape until it covers the screen. Hangs in the middle.</summary>
public sealed class CoverScreen : Component
{
    protected internal override void OnEnable() => Cover();

    protected internal override void OnFrame() => Cover();

    private void Cover()
    {
        var screen = World.Module<CameraModule>().ScreenSize;
        if (Transform is RectTransform rect && (rect.Size.X < screen.X || rect.Size.Y < screen.Y))
            rect.SetSize(Vector2.Max(screen, rect.Size * Math.Max(screen.X / rect.Size.X, screen.Y / rect.Size.Y)));
    }
}
