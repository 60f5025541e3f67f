namespace Sixfold.Engine;

/// <summary>Turns words into a picture; the interface provides it.</summary>
public interface ITextPainter
{
    /// <summary>White letters on nothing, cut close.</summary>
    /// <param name="text">May have several lines.</param>
    /// <param name="height">Pixels of a line.</param>
    Texture Paint(string text, int height);
}
