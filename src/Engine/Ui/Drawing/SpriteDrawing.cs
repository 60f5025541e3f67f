using System.Runtime.InteropServices;
using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>A sprite on its way into a texture. It is drawn in strips, which several threads may take at once.</summary>
internal sealed unsafe class SpriteDrawing : IDisposable
{
    /// <summary>Pixels that are worth another thread.</summary>
    private const int StripArea = 1 << 17;

    private readonly SpriteSource source;
    private readonly int margin;
    private readonly int stripHeight;

    /// <param name="source">What it is drawn from.</param>
    /// <param name="width">Pixels, as the height.</param>
    /// <param name="height">Without the margin.</param>
    /// <param name="margin">Free pixels on each side.</param>
    public SpriteDrawing(SpriteSource source, int width, int height, int margin)
    {
        (this.source, this.margin, Width, Height) = (source, margin, width + 2 * margin, height + 2 * margin);
        // A picture would be decoded for each strip, and the pattern that smooths gradients repeats every 8 pixels.
        stripHeight = source.IsVector ? (StripArea / Width + 8) / 8 * 8 : Height;
        Pixels = (byte*)NativeMemory.AllocZeroed((nuint)(Width * Height), 4);
    }

    /// <summary>Red, green, blue and opacity of each, premultiplied, the upper row first.</summary>
    public byte* Pixels { get; private set; }

    /// <summary>With the margin.</summary>
    public int Width { get; }

    public int Height { get; }

    public int StripCount => (Height + stripHeight - 1) / stripHeight;

    public void Draw(int strip)
    {
        var top = strip * stripHeight;
        var info = new SKImageInfo(Width, Math.Min(stripHeight, Height - top), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info, (nint)(Pixels + top * Width * 4), Width * 4);
        var (width, height) = (Width - 2 * margin, Height - 2 * margin);
        surface.Canvas.Translate(margin, margin - top);
        surface.Canvas.ClipRect(new SKRect(0, 0, width, height));
        source.Draw(surface.Canvas, width, height);
    }

    public void Dispose()
    {
        NativeMemory.Free(Pixels);
        Pixels = null;
    }
}
