namespace Sixfold.Engine;

/// <param name="End">The first glyph that is no longer in it.</param>
/// <param name="Width">Without blanks at its end.</param>
/// <param name="Size">Of its largest letters.</param>
/// <param name="Top">Its upper edge, below the text's; 0 or less.</param>
internal readonly record struct TextLine(int First, int End, float Width, float Size, float Top = 0, float Left = 0);
