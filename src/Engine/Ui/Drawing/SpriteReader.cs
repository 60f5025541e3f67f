namespace Sixfold.Engine;

internal sealed class SpriteReader : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".svg", ".png"];

    public override object Decode(ContentFile file)
    {
        if (file.Ending != ".svg")
            return SpriteSource.FromPicture(file.ReadBytes()) ?? throw new FormatException("this is no picture.");
        using var stream = file.Open();
        return SpriteSource.FromSvg(stream) ?? throw new FormatException("this is no vector picture.");
    }

    public override Asset Finish(object decoded, ContentFile file) => new Sprite((SpriteSource)decoded);
}
