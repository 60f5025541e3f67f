namespace Sixfold.Engine;

/// <summary>All canvases of one camera, or of the screen, as the drawing module knows them.</summary>
internal sealed class CanvasOverlay(CanvasModule module, Camera? seenBy) : IOverlay
{
    public Camera? SeenBy => seenBy;

    public int Order => 0;

    public bool CoversScreen => module.CoversScreen(seenBy);

    public void Draw(int width, int height) => module.Draw(seenBy, width);
}
