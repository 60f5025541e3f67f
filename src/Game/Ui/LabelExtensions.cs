using Sixfold.Engine;

namespace Sixfold.Game.Ui;

public static class LabelExtensions
{
    /// <summary>Sets the text of a part that a template may leave out.</summary>
    public static void Write(this Label? label, string? text)
    {
        if (label.Exists())
            label.Text = text ?? "";
    }
}
