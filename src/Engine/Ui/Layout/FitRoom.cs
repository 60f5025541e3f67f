using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Covers the screen, and shrinks with all that hangs in it where the screen is lower or narrower than that needs. Hangs in the middle
/// of a rectangle that fills the screen.
/// </summary>
public sealed class FitRoom : Component
{
    /// <summary>What its contents need, in reference pixels.</summary>
    public Vector2 room = new(1640, 1080);

    private Vector2 fitted;

    protected internal override void OnEnable() => Fit();

    protected internal override void OnFrame() => Fit();

    private void Fit()
    {
        var screen = World.Module<CameraModule>().ScreenSize;
        if (screen == fitted || Transform is not RectTransform rect)
            return;
        fitted = screen;
        var scale = Math.Min(1, Math.Min(screen.X / room.X, screen.Y / room.Y));
        rect.LocalScale = new Vector3(scale);
        rect.SetSize(screen / scale);
    }
}
