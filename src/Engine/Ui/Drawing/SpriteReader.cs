namespace Sixfold.Engine;

internal sealed class SpriteReader : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".svg", ".png"];

    public override object Decode(ContentFile file) => SpriteSource.FromPicture(file.ReadBytes()) ?? throw new FormatException("no picture.");

    public override Asset Finish(object decoded, ContentFile file) => new Sprite((SpriteSource)decoded);
}
