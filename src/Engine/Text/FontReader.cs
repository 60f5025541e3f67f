/*
 * Decodes a font file into a FontFace, or throws FormatException when Skia can't open it, then
 * wraps the face in a Font, which disposes it on release.
 */
using SkiaSharp;

namespace Sixfold.Engine;

internal sealed class FontReader : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".ttf", ".otf"];

    public override object Decode(ContentFile file) =>
        new FontFace(SKTypeface.FromFile(file.FullPath) ?? throw new FormatException("this is no font."));

    public override Asset Finish(object decoded, ContentFile file) => new Font((FontFace)decoded);
}
