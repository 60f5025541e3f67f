namespace Sixfold.Engine;

/// <summary>Where a drawn glyph or sprite lies: pixels of an atlas page, or of a texture of its own.</summary>
/// <param name="OffsetX">From a glyph's foot to the left edge of its picture, in pixels.</param>
/// <param name="OffsetY">From a glyph's foot up to the upper edge.</param>
internal readonly record struct AtlasSpot(byte Page, uint Texture, int X, int Y, int Width, int Height, int TextureWidth, int TextureHeight, int OffsetX = 0, int OffsetY = 0)
{
    public const byte OwnTexture = 4;

    /// <summary>A texture of its own whose colours are not yet multiplied by their opacity.</summary>
    public const byte PlainTexture = 5;
}
