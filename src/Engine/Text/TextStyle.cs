namespace Sixfold.Engine;

/// <summary>How a part of a rich text differs from its label.</summary>
/// <param name="Size">Canvas units; 0 is the label's own.</param>
/// <param name="Link">Index of the link's id, -1 outside of links.</param>
internal readonly record struct TextStyle(float Size, Color? Color, bool IsBold, bool IsItalic, bool IsUnderlined, int Link)
{
    public static TextStyle Plain => new(0, null, false, false, false, -1);
}
