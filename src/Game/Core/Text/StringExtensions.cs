using System.Globalization;

namespace Sixfold.Game.Core;

public static class StringExtensions
{
    /// <summary>0 for an empty text; any other must be a number.</summary>
    public static int ParseInt(this string? str) => string.IsNullOrEmpty(str) ? 0 : int.Parse(str, CultureInfo.InvariantCulture);

    /// <inheritdoc cref="ParseInt"/>
    public static float ParseFloat(this string? str) => string.IsNullOrEmpty(str) ? 0 : float.Parse(str, CultureInfo.InvariantCulture);

    /// <summary>True for "1" and "true" in any case.</summary>
    public static bool ParseBool(this string? str) => str == "1" || string.Equals(str, "true", StringComparison.OrdinalIgnoreCase);

    /// <summary>From the date's ticks; the current local time for an empty text.</summary>
    public static DateTime ParseDateTime(this string? str) =>
        string.IsNullOrEmpty(str) ? DateTime.Now : new DateTime(long.Parse(str, CultureInfo.InvariantCulture));

    /// <inheritdoc cref="CryptoExt.CalculateMD5Hash(string)"/>
    public static string GetMd5Hash(this string str) => CryptoExt.CalculateMD5Hash(str);

    public static string Reverse(this string text)
    {
        var characters = text.ToCharArray();
        Array.Reverse(characters);
        return new string(characters);
    }

    /// <summary>"hELLO" becomes "Hello".</summary>
    public static string AllToLowerFirstCharToUpper(this string input)
    {
        ArgumentNullException.ThrowIfNull(input);
        if (input.Length == 0)
            throw new ArgumentException("string cannot be empty", nameof(input));
        return char.ToUpperInvariant(input[0]) + input[1..].ToLowerInvariant();
    }
}
