namespace Sixfold.Engine;

/// <summary>A glyph of a shaped piece of text; lengths are parts of the font's size.</summary>
/// <param name="Cluster">The first character it stands for, counted from the piece's beginning.</param>
internal readonly record struct ShapedGlyph(ushort Id, float Advance, float X, float Y, int Cluster);
