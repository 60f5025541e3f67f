using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>The counter of kills on the weapon itself.</summary>
public sealed class StatTrack3DView : Component
{
    /// <summary>From left to right.</summary>
    public WorldPicture[] numberPlaceholders = [];

    /// <summary>With zeros before it; what has too many digits shows nines.</summary>
    public void SetNumbers(int numbers)
    {
        foreach (var (place, digit) in numberPlaceholders.Zip(StatTrackDigits.Pictures(numbers, numberPlaceholders.Length)))
            place.Sprite = digit;
    }

    public void SetNumbersColor(Color color)
    {
        foreach (var place in numberPlaceholders)
            place.color = color;
    }
}
