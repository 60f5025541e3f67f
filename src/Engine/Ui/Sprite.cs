using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A picture for the interface, from .svg or .png. It is drawn anew for each size it shows at, so it stays crisp.</summary>
[ReadBy(typeof(SpriteReader))]
public sealed class Sprite : Asset
{
    private readonly SpriteSource source;

    internal Sprite(SpriteSource source) => this.source = source;

    /// <summary>Width and height in its own units: reference pixels where it isn't scaled.</summary>
    public Vector2 Size => source.Size;

    internal SpriteSource Source => source;

    /// <summary>Makes a sprite from an encoded picture, such as a downloaded avatar; null when it is none.</summary>
    public static Sprite? FromBytes(byte[] encoded) => SpriteSource.FromPicture(encoded) is { } source ? new Sprite(source) : null;

    protected internal override void Release() => source.Dispose();
}
