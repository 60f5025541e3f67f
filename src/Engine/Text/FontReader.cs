namespace Sixfold.Engine;

internal sealed class FontReader : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".ttf", ".otf"];

    public override object Decode(ContentFile file) => new FontFace();

    public override Asset Finish(object decoded, ContentFile file) => new Font((FontFace)decoded);
}
