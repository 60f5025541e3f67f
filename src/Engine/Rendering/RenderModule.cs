using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>Draws every frame: the cameras in their order, each with the overlays it sees, then those of the whole screen.</summary>
public sealed class RenderModule : WorldModule
{
    private readonly List<IOverlay> overlays = [];

    /// <summary>After every other module has settled what there is to see.</summary>
    public override int Order => 1000;

    public void AddOverlay(IOverlay overlay)
    {
        if (!overlays.Contains(overlay))
            overlays.Add(overlay);
    }

    public void RemoveOverlay(IOverlay overlay) => overlays.Remove(overlay);

    protected internal override void OnDraw()
    {
        SortOverlays();
        var screen = World.Module<CameraModule>().PixelSize;
        var (width, height) = ((int)screen.X, (int)screen.Y);
        Rlgl.Viewport(0, 0, width, height);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        foreach (var camera in World.Module<CameraModule>().Cameras)
            DrawOverlays(camera, width, height);
        DrawOverlays(null, width, height);
    }

    private void DrawOverlays(Camera? camera, int width, int height)
    {
        for (var i = 0; i < overlays.Count; i++)
        {
            var overlay = overlays[i];
            if (overlay.SeenBy != camera)
                continue;
            try
            {
                overlay.Draw(width, height);
            }
            catch (Exception error)
            {
                Log.Exception(error, overlay.GetType().Name);
            }
            Rlgl.DrawRenderBatchActive();
        }
    }

    /// <summary>By their order, equals as they were added. An order may change at any time, so this runs every frame.</summary>
    private void SortOverlays()
    {
        for (var i = 1; i < overlays.Count; i++)
            for (var j = i; j > 0 && overlays[j].Order < overlays[j - 1].Order; j--)
                (overlays[j], overlays[j - 1]) = (overlays[j - 1], overlays[j]);
    }
}
