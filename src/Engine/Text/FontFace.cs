/*
 * Turns a Skia typeface into measures and shaped glyphs, with HarfBuzz reading the same font data
 * from a copy in native memory. The constructor builds blob, face and font in that order, then
 * takes the line measures from Skia and the advances from HarfBuzz. After that, Shape and Has
 * answer from caches that they fill on demand. Lengths leave here as parts of the font size, so a
 * caller multiplies them by its own.
 */
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Sixfold.Engine;

/// <summary>A font file that can shape and draw. Belongs to one world's thread.</summary>
internal sealed class FontFace : IDisposable
{
    /// <summary>Shaping counts in whole units; so many make the font's size.</summary>
    private const int Scale = 1 << 16;

    private const int MaxKnownPieces = 4000;

    /// <summary>
    /// Shared by all faces and raised atomically, so faces made on different threads still get
    /// different ids; the first is 1.
    /// </summary>
    private static int lastId;

    private readonly SKTypeface typeface;
    private readonly Blob blob;
    private readonly Face face;
    private readonly HarfBuzzSharp.Font font;
    private readonly Dictionary<string, ShapedGlyph[]> pieces = [];
    private readonly Dictionary<string, ShapedGlyph[]>.AlternateLookup<ReadOnlySpan<char>> piecesBySpan;
    private readonly Dictionary<int, bool> coverage = [];
    private Buffer? buffer;

    public FontFace(SKTypeface typeface)
    {
        this.typeface = typeface;
        Id = Interlocked.Increment(ref lastId);
        using (var stream = typeface.OpenStream(out var index))
        {
            blob = ToBlob(stream);
            face = new Face(blob, index);
        }
        font = new HarfBuzzSharp.Font(face);
        font.SetScale(Scale, Scale);
        // Scale and functions must be set before AdvanceOf is called below, which divides by
        // Scale.
        font.SetFunctionsOpenType();
        piecesBySpan = pieces.GetAlternateLookup<ReadOnlySpan<char>>();
        using var measured = new SKFont(typeface, 1000);
        var metrics = measured.Metrics;
        // Skia counts downwards, so the ascent is negative there and is turned round: -1069 at
        // size 1000 becomes 1.069.
        Ascent = -metrics.Ascent / 1000;
        Descent = metrics.Descent / 1000;
        CapitalHeight = metrics.CapHeight > 0 ? metrics.CapHeight / 1000 : 0.7f;
        SpaceAdvance = AdvanceOf(' ');
        for (var digit = '0'; digit <= '9'; digit++)
            DigitAdvance = Math.Max(DigitAdvance, AdvanceOf(digit));
    }

    public int Id { get; }

    public bool IsBold => typeface.FontWeight >= 600;

    public SKTypeface Typeface => typeface;

    /// <summary>Height of a line above its letters' foot, as all lengths here a part of the size.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    public float CapitalHeight { get; }

    public float SpaceAdvance { get; }

    /// <summary>The widest digit's.</summary>
    public float DigitAdvance { get; }

    public bool Has(int codepoint)
    {
        if (coverage.TryGetValue(codepoint, out var known))
            return known;
        // A missing character is remembered too, so each codepoint asks HarfBuzz once.
        return coverage[codepoint] = font.TryGetNominalGlyph((uint)codepoint, out _);
    }

    /// <summary>Glyphs of a piece in the order they are seen. Pieces are remembered: the same words come again and again.</summary>
    public ShapedGlyph[] Shape(ReadOnlySpan<char> text)
    {
        // The remembered array itself is handed out, so callers must not change it.
        if (piecesBySpan.TryGetValue(text, out var known))
            return known;
        // Drops the whole cache when full; arrays already handed out stay valid.
        if (pieces.Count >= MaxKnownPieces)
            pieces.Clear();
        buffer ??= new Buffer();
        // The buffer is reused, and text left in it would be shaped again with the new piece.
        buffer.ClearContents();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        font.Shape(buffer, []);
        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        var shaped = new List<ShapedGlyph>(infos.Length);
        var marks = 0;
        for (var i = 0; i < infos.Length; i++)
        {
            // Others' words come as they are: what piles up on one letter would cover the line above.
            var isMark = positions[i].XAdvance == 0;
            // Counts glyphs without advance within one cluster: a letter and three marks give 0,
            // 1, 2, 3. A new cluster starts again, at 1 if it opens with a mark.
            marks = i > 0 && infos[i].Cluster == infos[i - 1].Cluster ? marks + (isMark ? 1 : 0) : isMark ? 1 : 0;
            if (!isMark || marks <= TextSteps.MostMarks)
                shaped.Add(new ShapedGlyph((ushort)infos[i].Codepoint, Part(positions[i].XAdvance), Part(positions[i].XOffset), Part(positions[i].YOffset), (int)infos[i].Cluster));
        }
        ShapedGlyph[] glyphs = [.. shaped];
        pieces.Add(text.ToString(), glyphs);
        return glyphs;

        static float Part(int units) => (float)units / Scale;
    }

    public void Dispose()
    {
        // Goes from the user to what it uses: font, face, then the blob whose memory they read.
        buffer?.Dispose();
        font.Dispose();
        face.Dispose();
        blob.Dispose();
        typeface.Dispose();
    }

    private float AdvanceOf(char character) => font.TryGetNominalGlyph(character, out var glyph) ? (float)font.GetHorizontalGlyphAdvance(glyph) / Scale : 0.5f;

    private static unsafe Blob ToBlob(SKStreamAsset stream)
    {
        var length = stream.Length;
        var memory = System.Runtime.InteropServices.NativeMemory.Alloc((nuint)length);
        stream.Read((IntPtr)memory, length);
        // The stream closes after construction, so the blob keeps this copy and frees it when
        // released.
        return new Blob((IntPtr)memory, length, MemoryMode.ReadOnly, () => System.Runtime.InteropServices.NativeMemory.Free(memory));
    }
}
