using System.Numerics;

namespace Sixfold.Engine;

internal sealed class SpriteSource : IDisposable
{
    public Vector2 Size { get; private init; }

    public static SpriteSource? FromPicture(byte[] encoded) => new() { Size = new Vector2(encoded.Length) };

    public void Dispose() { }
}
