using System.Numerics;
using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>Words that stand in the world, taken as they are written. Its height is that of all its lines.</summary>
public sealed class WorldText : WorldPicture
{
    private const int PixelsInLine = 64;

    /// <summary>The interface's own when empty.</summary>
    public Font? font;

    private string text = "";
    private bool isStale;
    private Texture? painted;

    public WorldText() => size = new Vector2(0, 0.25f);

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
        if (isStale)
        {
            isStale = false;
            painted?.Release();
            Texture = painted = string.IsNullOrWhiteSpace(text) ? null : Paint();
        }
        base.Collect(list);
    }

    protected internal override void OnDestroy() => painted?.Release();

    private Texture Paint()
    {
        var layout = new TextLayout();
        layout.Shape(World.Module<FontModule>(), text, font, isPlain: true, isCapitals: false, hasEvenDigits: false, PixelsInLine);
        var room = layout.Measure(PixelsInLine, 0).Extent;
        layout.Place(PixelsInLine, room, wraps: false, alignment: 0.5f, isCut: false);
        return Texture.Paint((int)MathF.Ceiling(room.X) + 2, (int)MathF.Ceiling(room.Y) + 2, canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
            foreach (var glyph in layout.Glyphs)
            {
                if (glyph.IsSpace || glyph.IsNewLine)
                    continue;
                using var letters = new SKFont(glyph.Face.Typeface, glyph.Size) { Subpixel = true, Edging = SKFontEdging.Antialias };
                ReadOnlySpan<ushort> id = [glyph.Id];
                using var blob = SKTextBlob.Create(System.Runtime.InteropServices.MemoryMarshal.AsBytes(id), SKTextEncoding.GlyphId, letters, SKPoint.Empty);
                canvas.DrawText(blob, 1 + glyph.X + glyph.OffsetX * glyph.Size, 1 - glyph.Y - glyph.OffsetY * glyph.Size, paint);
            }
        });
    }
}
