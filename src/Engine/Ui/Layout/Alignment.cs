namespace Sixfold.Engine;

/// <summary>A place in a rectangle, row by row from the top.</summary>
public enum Alignment
{
    TopLeft, Top, TopRight,
    Left, Center, Right,
    BottomLeft, Bottom, BottomRight,
}
