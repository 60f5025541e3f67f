namespace Sixfold.Engine;

/// <summary>A glyph with its place in a text that is laid out.</summary>
internal struct TextGlyph
{
    public FontFace Face;
    public ushort Id;

    /// <summary>The first character it stands for.</summary>
    public int Index;

    public int Style;
    public bool IsSpace;
    public bool IsNewLine;
    public bool MayBreakBefore;

    /// <summary>Of a script that is written from right to left.</summary>
    public bool IsLeftward;

    /// <summary>As parts of the size.</summary>
    public float Advance;

    public float OffsetX;
    public float OffsetY;

    /// <summary>Left end on the letters' foot, from the text's upper left corner, y upwards; canvas units.</summary>
    public float X;

    public float Y;
    public float Size;
    public int Line;

    /// <summary>Begins at its right end, as all between leftward ones but numbers.</summary>
    public bool IsTurned;
}
