namespace Sixfold.Engine;

/// <summary>A glyph as it is drawn: size and outline in quarter pixels, its place between two pixels in quarters.</summary>
internal readonly record struct GlyphKey(int Face, ushort Glyph, short Size, byte Step, byte Outline);
