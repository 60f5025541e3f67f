using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Grows with its shape until it covers the screen, and no further. Hangs in the middle.</summary>
public sealed class CoverScreen : Component
{
    /// <summary>Its least size.</summary>
    private Vector2 authored;

    protected internal override void OnEnable() => Cover();

    protected internal override void OnFrame() => Cover();

    private void Cover()
    {
        if (Transform is not RectTransform rect)
            return;
        if (authored == default)
            authored = rect.Size;
        var screen = World.Module<CameraModule>().ScreenSize;
        var size = Vector2.Max(screen, authored * Math.Max(1, Math.Max(screen.X / authored.X, screen.Y / authored.Y)));
        if (rect.Size != size)
            rect.SetSize(size);
    }
}
