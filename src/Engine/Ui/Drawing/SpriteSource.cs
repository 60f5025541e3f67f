using System.Numerics;
using SkiaSharp;
using Svg.Skia;

namespace Sixfold.Engine;

/// <summary>
/// What a sprite is drawn from: a vector picture, or pixels kept encoded until they are needed. Several threads may draw it at once.
/// </summary>
internal sealed class SpriteSource : IDisposable
{
    private const float MostPixels = 4096;

    private readonly SKSvg? svg;
    private readonly SKPicture? picture;
    private readonly SKImage? image;
    private readonly SKRect bounds;

    private SpriteSource(SKSvg svg, SKPicture picture) => (this.svg, this.picture, bounds) = (svg, picture, picture.CullRect);

    private SpriteSource(SKImage image) => (this.image, bounds) = (image, new SKRect(0, 0, image.Width, image.Height));

    public Vector2 Size => new(bounds.Width, bounds.Height);

    public bool IsVector => picture is not null;

    public static SpriteSource? FromPicture(byte[] encoded)
    {
        using var data = SKData.CreateCopy(encoded);
        return SKImage.FromEncodedData(data) is { } image ? new SpriteSource(image) : null;
    }

    public static SpriteSource? FromSvg(Stream stream)
    {
        var svg = new SKSvg();
        return svg.Load(stream) is { } picture ? new SpriteSource(svg, picture) : null;
    }

    /// <summary>
    /// The pixels to draw it with where it shows at a size. A picture has no more than its own, and the graphics card stretches
    /// them as well.
    /// </summary>
    public (int Width, int Height) PixelsFor(Vector2 shown)
    {
        var most = IsVector ? new Vector2(MostPixels) : Vector2.Min(Size, new Vector2(MostPixels));
        var (width, height) = ((int)MathF.Round(Math.Min(shown.X, most.X)), (int)MathF.Round(Math.Min(shown.Y, most.Y)));
        return (Math.Max(1, width), Math.Max(1, height));
    }

    /// <summary>Draws it over the whole of a surface of this many pixels.</summary>
    public void Draw(SKCanvas canvas, int width, int height)
    {
        if (picture is not null)
        {
            canvas.Save();
            canvas.Scale(width / bounds.Width, height / bounds.Height);
            canvas.Translate(-bounds.Left, -bounds.Top);
            canvas.DrawPicture(picture);
            canvas.Restore();
            return;
        }
        canvas.DrawImage(image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    public void Dispose()
    {
        svg?.Dispose();
        image?.Dispose();
    }
}
