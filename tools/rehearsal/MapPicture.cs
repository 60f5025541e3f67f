using System.Numerics;
using SkiaSharp;

namespace Sixfold.Rehearsal;

/// <summary>
/// Draws matches from above: where fighters went, from where they hit whom, and where they fell. A file that is there already is
/// taken for a plan of the level, <see cref="Width"/> metres across, and drawn over.
/// </summary>
internal static class MapPicture
{
    private const float Width = 52;
    private const int Size = 1040;

    public static void Save(IReadOnlyList<MatchReport> matches, string file)
    {
        var steps = matches.SelectMany(match => match.Steps).ToList();
        if (steps.Count == 0)
            return;
        using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
        var canvas = surface.Canvas;
        canvas.Clear(new SKColor(0x0E, 0x17, 0x26));
        using var paint = new SKPaint { IsAntialias = true };
        if (File.Exists(file))
        {
            using var plan = SKImage.FromEncodedData(file);
            canvas.DrawImage(plan, new SKRect(0, 0, Size, Size), new SKSamplingOptions(SKFilterMode.Linear));
            canvas.DrawColor(new SKColor(0x0E, 0x17, 0x26, 0x70), SKBlendMode.SrcOver);
        }

        foreach (var step in steps)
            Dot(step, 5, new SKColor(0x5F, 0xA8, 0xE8, 26));
        paint.StrokeWidth = 1;
        paint.Color = new SKColor(0xFF, 0xB5, 0x2E, 40);
        foreach (var (from, to) in matches.SelectMany(match => match.Hits))
            canvas.DrawLine(Place(from), Place(to), paint);
        foreach (var fall in matches.SelectMany(match => match.Falls))
            Dot(fall.Place, 5, new SKColor(0xF0, 0x48, 0x3E));
        foreach (var fault in matches.SelectMany(match => match.Faults))
            Dot(fault.Place, 12, new SKColor(0xFF, 0x50, 0xFF));
        using var font = new SKFont(SKTypeface.Default, 18);
        foreach (var (name, (place, _)) in matches[0].Zones)
        {
            paint.Color = SKColors.White;
            canvas.DrawText(name, Place(place), SKTextAlign.Center, font, paint);
        }
        using var image = surface.Snapshot();
        File.WriteAllBytes(file, image.Encode(SKEncodedImageFormat.Png, 100).ToArray());

        SKPoint Place(Vector3 at) => new((at.X / Width + 0.5f) * Size, (at.Z / Width + 0.5f) * Size);

        void Dot(Vector3 at, float radius, SKColor color)
        {
            paint.Color = color;
            canvas.DrawCircle(Place(at), radius, paint);
        }
    }
}
