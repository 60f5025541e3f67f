using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>While it is there, what the lobby's camera looks at stands in the middle of what a panel on the right leaves free.</summary>
public sealed class ViewBesidePanel : Component
{
    public RectTransform? panel;

    private Camera? camera;

    protected override void OnFrame()
    {
        if (panel is null || Camera.Main is not { } main)
            return;
        if (main != camera)
            Release();
        camera = main;
        camera.lensShift = new Vector2(panel.Size.X / World.Module<CameraModule>().ScreenSize.X / 2, 0);
    }

    protected override void OnDisable() => Release();

    private void Release()
    {
        if (camera.Exists())
            camera.lensShift = Vector2.Zero;
        camera = null;
    }
}
