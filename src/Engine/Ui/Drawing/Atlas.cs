using System.Collections.Concurrent;
using Raylib_cs;
using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>
/// Draws glyphs and sprites once for each size they show at and keeps them in a few large textures. When those are full it begins anew, and <see
/// cref="Generation"/> rises: places kept from before are no longer valid.
/// </summary>
internal sealed class Atlas : IDisposable
{
    private const int MaxPages = AtlasSpot.OwnTexture;

    /// <summary>Larger sprites get a texture of their own.</summary>
    private const int LargestShared = 768;

    /// <summary>A few pages more than a full screen shows. A window that is drawn larger leaves a set of large ones behind at each size.</summary>
    private const long AloneAtFirst = 192 << 20;

    private readonly List<AtlasPage> pages = [];
    private readonly Dictionary<GlyphKey, AtlasSpot> glyphs = [];
    private readonly Dictionary<SpriteKey, AtlasSpot> sprites = [];
    private readonly Dictionary<SpriteSource, SpriteKey> lastOf = [];
    private readonly List<(SpriteDrawing Drawing, uint Texture, int X, int Y)> unfinished = [];
    private readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.White };
    private byte[] scratch = GC.AllocateUninitializedArray<byte>(256 * 256 * 4, pinned: true);

    private long aloneBytes, mostAlone = AloneAtFirst;
    private int picturesSinceStart;

    public Atlas() => AddWhite();

    public int Generation { get; private set; }

    /// <summary>Set when something found no room; the next picture begins with an empty atlas.</summary>
    public bool IsFull { get; private set; }

    public IReadOnlyList<AtlasPage> Pages => pages;

    /// <summary>A spot that is white all over, for plain colours.</summary>
    public AtlasSpot White { get; private set; }

    /// <param name="size">Pixels.</param>
    /// <param name="step">Quarters of a pixel that the glyph begins right of a whole one.</param>
    /// <param name="outline">Width of an outline to draw instead of the glyph, in pixels; 0 draws the glyph.</param>
    public AtlasSpot Glyph(FontFace face, ushort glyph, float size, int step, float outline)
    {
        var key = new GlyphKey(face.Id, glyph, (short)MathF.Round(Math.Min(size, 1000) * 4), (byte)step, (byte)Math.Min(255, MathF.Round(outline * 4)));
        return glyphs.TryGetValue(key, out var known) ? known : glyphs[key] = Draw(face, key);
    }

    /// <param name="isSettled">False while the size is changing: a near one serves for now.</param>
    public AtlasSpot Sprite(SpriteSource source, int width, int height, bool isSettled)
    {
        var key = new SpriteKey(source, width, height);
        if (sprites.TryGetValue(key, out var known))
            return known;
        if (!isSettled && lastOf.TryGetValue(source, out var last) && last.Width >= width * 0.7f && sprites.TryGetValue(last, out var near))
            return near;
        lastOf[source] = key;
        return sprites[key] = Draw(source, width, height);
    }

    /// <summary>
    /// Draws the sprites that were asked for since the last time, on all processors: a screen that opens brings many at once. To be
    /// called before anything is drawn with them.
    /// </summary>
    public unsafe void Finish()
    {
        if (unfinished.Count == 0)
            return;
        var strips = unfinished.SelectMany(static sprite => Enumerable.Range(0, sprite.Drawing.StripCount).Select(strip => (sprite.Drawing, strip)));
        Parallel.ForEach(Partitioner.Create(strips, EnumerablePartitionerOptions.NoBuffering), static part => part.Drawing.Draw(part.strip));
        foreach (var (drawing, texture, x, y) in unfinished)
        {
            Rlgl.UpdateTexture(texture, x, y, drawing.Width, drawing.Height, PixelFormat.UncompressedR8G8B8A8, drawing.Pixels);
            drawing.Dispose();
        }
        unfinished.Clear();
    }

    /// <summary>Forgets everything when it was full. To be called before a picture is begun.</summary>
    public bool StartOver()
    {
        picturesSinceStart++;
        if (!IsFull)
            return false;
        // Full again at once: the screen itself needs as much.
        if (aloneBytes > mostAlone && picturesSinceStart < 60)
            mostAlone *= 2;
        (IsFull, picturesSinceStart, aloneBytes) = (false, 0, 0);
        Generation++;
        glyphs.Clear();
        foreach (var spot in sprites.Values)
            if (spot.Page == AtlasSpot.OwnTexture)
                Rlgl.UnloadTexture(spot.Texture);
        sprites.Clear();
        lastOf.Clear();
        foreach (var page in pages)
            page.Clear();
        AddWhite();
        return true;
    }

    public void Dispose()
    {
        foreach (var page in pages)
            page.Dispose();
        foreach (var spot in sprites.Values)
            if (spot.Page == AtlasSpot.OwnTexture)
                Rlgl.UnloadTexture(spot.Texture);
        paint.Dispose();
    }

    private void AddWhite()
    {
        Array.Fill(scratch, (byte)255, 0, 8 * 8 * 4);
        White = Store(8, 8, 0, 0);
    }

    private AtlasSpot Draw(FontFace face, GlyphKey key)
    {
        using var font = new SKFont(face.Typeface, key.Size / 4f) { Subpixel = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias };
        ReadOnlySpan<ushort> glyph = [key.Glyph];
        var outline = key.Outline / 4f;
        font.MeasureText(glyph, out var area);
        if (area.IsEmpty)
            return default;
        var margin = (int)MathF.Ceiling(outline) + 1;
        var left = (int)MathF.Floor(area.Left) - margin;
        var above = (int)MathF.Floor(area.Top) - margin;
        var width = (int)MathF.Ceiling(area.Right) + margin + 1 - left;
        var height = (int)MathF.Ceiling(area.Bottom) + margin - above;
        if (width > AtlasPage.Size || height > AtlasPage.Size)
            return default;

        using (var surface = Begin(width, height))
        using (var blob = SKTextBlob.Create(System.Runtime.InteropServices.MemoryMarshal.AsBytes(glyph), SKTextEncoding.GlyphId, font, new SKPoint(key.Step / 4f - left, -above)))
        {
            // The stroke lies on both sides of the edge; the glyph itself is drawn over its inner half.
            (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill, outline * 2, SKStrokeJoin.Round);
            surface.Canvas.DrawText(blob, 0, 0, paint);
        }
        return Store(width, height, left, -above);
    }

    private unsafe AtlasSpot Draw(SpriteSource source, int width, int height)
    {
        if (width > LargestShared || height > LargestShared)
        {
            var texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            AtlasPage.Smooth(texture);
            aloneBytes += width * height * 4L;
            IsFull |= aloneBytes > mostAlone;
            unfinished.Add((new SpriteDrawing(source, width, height, margin: 0), texture, 0, 0));
            return new AtlasSpot(AtlasSpot.OwnTexture, texture, 0, 0, width, height, width, height);
        }
        // A free pixel around it, so that nothing of its neighbours shows at soft edges.
        var drawing = new SpriteDrawing(source, width, height, margin: 1);
        if (!TryPlace(drawing.Width, drawing.Height, out var page, out var x, out var y))
        {
            drawing.Dispose();
            return default;
        }
        unfinished.Add((drawing, pages[page].Texture, x, y));
        return new AtlasSpot((byte)page, 0, x + 1, y + 1, width, height, AtlasPage.Size, AtlasPage.Size);
    }

    private unsafe SKSurface Begin(int width, int height)
    {
        var length = width * height * 4;
        if (scratch.Length < length)
            scratch = GC.AllocateUninitializedArray<byte>(length, pinned: true);
        Array.Clear(scratch, 0, length);
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        return SKSurface.Create(info, System.Runtime.InteropServices.Marshal.UnsafeAddrOfPinnedArrayElement(scratch, 0), width * 4);
    }

    /// <summary>Takes the glyph that the scratch memory holds into a page.</summary>
    private unsafe AtlasSpot Store(int width, int height, int offsetX, int offsetY)
    {
        if (!TryPlace(width, height, out var page, out var x, out var y))
            return default;
        fixed (byte* pixels = scratch)
            Rlgl.UpdateTexture(pages[page].Texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, pixels);
        return new AtlasSpot((byte)page, 0, x, y, width, height, AtlasPage.Size, AtlasPage.Size, offsetX, offsetY);
    }

    private bool TryPlace(int width, int height, out int page, out int x, out int y)
    {
        for (page = 0; page < MaxPages; page++)
        {
            if (page == pages.Count)
                pages.Add(new AtlasPage());
            if (pages[page].TryPlace(width, height, out x, out y))
                return true;
        }
        (x, y) = (0, 0);
        IsFull = true;
        return false;
    }
}
