using System.Numerics;
using SkiaSharp;
using Svg.Skia;

namespace Sixfold.Engine;

/// <summary>What a sprite is drawn from: a vector picture, or pixels kept encoded until they are needed.</summary>
internal sealed class SpriteSource : IDisposable
{
    private readonly SKSvg? svg;
    private readonly SKImage? image;
    private readonly SKRect bounds;

    private SpriteSource(SKSvg? svg, SKImage? image, SKRect bounds) => (this.svg, this.image, this.bounds) = (svg, image, bounds);

    public Vector2 Size => new(bounds.Width, bounds.Height);

    public static SpriteSource? FromPicture(byte[] encoded)
    {
        using var data = SKData.CreateCopy(encoded);
        return SKImage.FromEncodedData(data) is { } image ? new SpriteSource(null, image, new SKRect(0, 0, image.Width, image.Height)) : null;
    }

    public static SpriteSource? FromSvg(Stream stream)
    {
        var svg = new SKSvg();
        return svg.Load(stream) is { } picture ? new SpriteSource(svg, null, picture.CullRect) : null;
    }

    /// <summary>Draws it over the whole of a surface of this many pixels.</summary>
    public void Draw(SKCanvas canvas, int width, int height)
    {
        if (svg?.Picture is { } picture)
        {
            canvas.Save();
            canvas.Scale(width / bounds.Width, height / bounds.Height);
            canvas.Translate(-bounds.Left, -bounds.Top);
            canvas.DrawPicture(picture);
            canvas.Restore();
            return;
        }
        var isLarger = width > bounds.Width || height > bounds.Height;
        var sampling = isLarger ? new SKSamplingOptions(SKCubicResampler.Mitchell) : new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        canvas.DrawImage(image, new SKRect(0, 0, width, height), sampling);
    }

    public void Dispose()
    {
        svg?.Dispose();
        image?.Dispose();
    }
}
