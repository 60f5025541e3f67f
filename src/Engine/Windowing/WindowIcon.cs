using Raylib_cs;
using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>The picture that stands for the window in the task bar and among the others.</summary>
internal static class WindowIcon
{
    /// <summary>Pixels. The system takes what fits best.</summary>
    private static readonly int[] Sizes = [16, 24, 32, 48, 64, 128, 256];

    public static unsafe void Show(SpriteSource source)
    {
        // There only the program has one.
        if (OperatingSystem.IsMacOS())
            return;
        var drawn = Array.ConvertAll(Sizes, size => Draw(source, size));
        var images = Array.ConvertAll(drawn, static picture => new Raylib_cs.Image
        {
            Data = (void*)picture.GetPixels(),
            Width = picture.Width,
            Height = picture.Height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        });
        fixed (Raylib_cs.Image* first = images)
            Raylib.SetWindowIcons(first, images.Length);
        foreach (var picture in drawn)
            picture.Dispose();
    }

    private static SKBitmap Draw(SpriteSource source, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        source.Draw(surface.Canvas, size, size);
        var picture = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        surface.ReadPixels(picture.Info, picture.GetPixels(), picture.RowBytes, 0, 0);
        return picture;
    }
}
