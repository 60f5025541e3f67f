using System.Globalization;

namespace Sixfold.Game.Arsenal;

/// <summary>Numbers as cards write them.</summary>
internal static class CardNumbers
{
    /// <summary>Empty for what has no such number.</summary>
    public static string Of(float? number) => number?.ToString("0.##", CultureInfo.InvariantCulture) ?? "";
}
