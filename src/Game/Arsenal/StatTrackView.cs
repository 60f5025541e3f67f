using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A weapon's counter of kills, flat: a plate with some digit places.</summary>
public class StatTrackView : Component
{
    public Image? background;
    public Image? outline;
    public Label? nameText;

    /// <summary>From left to right.</summary>
    public Image[] numberPlaceholders = [];

    /// <summary>With zeros before it; what has too many digits shows nines.</summary>
    public void SetNumbers(int numbers)
    {
        foreach (var (place, digit) in numberPlaceholders.Zip(StatTrackDigits.Pictures(numbers, numberPlaceholders.Length)))
            place.Sprite = digit;
    }

    public void SetNumbersColor(Color color)
    {
        foreach (var place in numberPlaceholders)
            place.Color = color;
    }

    public void SetName(string name) => nameText.Write(name);

    public void SetBackgroundColor(Color color) => background?.Color = color;

    public void SetOutlineColor(Color color) => outline?.Color = color;

    public void SetOutlineVisible(bool isShown) => outline?.Enabled = isShown;
}
