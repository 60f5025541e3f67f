namespace Sixfold.Engine;

/// <summary>Words that stand in the world. Its height is that of all its lines.</summary>
public sealed class WorldText : WorldPicture
{
    private const int PixelsInLine = 64;

    private string text = "";
    private bool isStale;
    private Texture? painted;

    public WorldText() => size = new System.Numerics.Vector2(0, 0.25f);

    [Authored]
    public string Text
    {
        get => text;
        set
        {
            isStale |= text != value;
            text = value;
        }
    }

    internal override void Collect(DrawList list)
    {
        if (isStale && World.Module<RenderModule>().TextPainter is { } painter)
        {
            isStale = false;
            painted?.Release();
            Texture = painted = text.Length == 0 ? null : painter.Paint(text, PixelsInLine);
        }
        base.Collect(list);
    }
}
