using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>How a counter of kills writes its number.</summary>
internal static class StatTrackDigits
{
    /// <summary>One character for each place: 37 is 0037 on four, and 12345 is 9999. Below 0 counts as 0.</summary>
    public static string Of(int number, int places)
    {
        var text = Math.Max(0, number).ToString(CultureInfo.InvariantCulture);
        return text.Length > places ? new string('9', places) : text.PadLeft(places, '0');
    }

    public static IEnumerable<Sprite?> Pictures(int number, int places) =>
        Of(number, places).Select(static digit => WeaponStatTracksData.Instance.GetSpriteByNumber(digit - '0'));
}
