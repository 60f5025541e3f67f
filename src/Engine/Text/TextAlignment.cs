namespace Sixfold.Engine;

/// <summary>Where a text lies in its rectangle. Records store these numbers.</summary>
public enum TextAlignment
{
    TopLeft = 257, Top = 258, TopRight = 260,

    /// <summary>Lines as a block in the middle of the height.</summary>
    Left = 513, Center = 514, Right = 516,

    BottomLeft = 1025, Bottom = 1026, BottomRight = 1028,

    /// <summary>The letters themselves in the middle: capitals and digits stand exactly centred.</summary>
    MidlineLeft = 4097, Midline = 4098, MidlineRight = 4100,
}
