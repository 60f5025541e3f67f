namespace Sixfold.Engine;

/// <summary>A graphic's finished corners, kept until it moves or looks different.</summary>
internal sealed class MeshCache
{
    private int revision;
    private int generation;
    private float canvasScale;
    private bool isSettled;
    private bool wasBuilt;

    /// <summary>The look changed.</summary>
    public bool IsStale { get; set; } = true;

    public UiVertex[] Vertices { get; private set; } = [];

    public int Count { get; private set; }

    /// <summary>A texture besides the atlas; 0 when there is none.</summary>
    public uint Texture { get; private set; }

    /// <summary>A bit for each page that it reads from.</summary>
    public int Pages { get; private set; }

    public bool HasWideGradient { get; private set; }

    /// <summary>Pixels per unit its glyphs were drawn for.</summary>
    public float GlyphScale { get; private set; }

    public void Update(Graphic graphic, MeshBuilder builder)
    {
        var rect = graphic.Rect;
        var hasMoved = revision != rect.Revision;
        if (!IsStale && !hasMoved && isSettled && generation == builder.Generation && canvasScale == builder.CanvasScale)
            return;
        // Reading the place makes the next change count.
        var matrix = rect.WorldMatrix;
        (revision, generation, canvasScale) = (rect.Revision, builder.Generation, builder.CanvasScale);
        IsStale = false;
        isSettled = !hasMoved || !wasBuilt;
        wasBuilt = true;
        builder.Begin(matrix, rect, isSettled, GlyphScale);
        try
        {
            graphic.Build(builder);
            if (graphic.Outline is { } outline)
                builder.AddOutline(outline, graphic.Color.A);
        }
        catch (Exception error)
        {
            // One that can't be drawn must not take the rest of the screen with it.
            Log.Exception(error, graphic, "drawing");
        }
        isSettled &= builder.IsExact;
        (Count, Texture, Pages, HasWideGradient, GlyphScale) = (builder.Vertices.Length, builder.Texture, builder.Pages, builder.HasWideGradient, builder.GlyphScale);
        if (Vertices.Length < Count)
            Vertices = new UiVertex[Math.Max(Count, Vertices.Length * 2)];
        builder.Vertices.CopyTo(Vertices);
    }
}
