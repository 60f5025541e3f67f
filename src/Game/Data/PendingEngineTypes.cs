using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A material by its path, until the engine draws with them.</summary>
[ReadBy(typeof(MaterialFile))]
public sealed class Material : Asset;

internal sealed class MaterialFile : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".xml"];

    public override object Decode(ContentFile file) => file;

    public override Asset Finish(object decoded, ContentFile file) => new Material();
}
