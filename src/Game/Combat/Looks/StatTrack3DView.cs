using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>The counter of kills on the weapon itself.</summary>
public sealed class StatTrack3DView : Component
{
    /// <summary>From left to right.</summary>
    public WorldPicture[] numberPlaceholders = [];

    /// <summary>With zeros before it; what has too many digits shows nines.</summary>
    public void SetNumbers(int numbers)
    {
        var digits = StatTrackDigits.Of(numbers, numberPlaceholders.Length);
        for (var i = 0; i < digits.Length; i++)
            numberPlaceholders[i].Sprite = WeaponStatTracksData.Instance.GetSpriteByNumber(digits[i] - '0');
    }

    public void SetNumbersColor(Color color)
    {
        foreach (var place in numberPlaceholders)
            place.color = color;
    }
}
