namespace Sixfold.Game.Social;

/// <summary>What other players wrote, as it is shown: as they typed it, in one line and no longer than anybody needs.</summary>
internal static class OthersWords
{
    private const int LongestName = 64, LongestLine = 200;

    public static string Name(string name) => Trim(name, LongestName);

    public static string Line(string line) => Trim(line, LongestLine);

    private static string Trim(string words, int longest)
    {
        // Half a sign would be none.
        if (words.Length > longest)
            words = words[..(char.IsHighSurrogate(words[longest - 1]) ? longest - 1 : longest)];
        return words.Any(IsNone) ? string.Concat(words.Select(static sign => IsNone(sign) ? ' ' : sign)) : words;
    }

    /// <summary>Ends lines, or turns the order of what follows. No field lets one type that.</summary>
    private static bool IsNone(char sign) => char.IsControl(sign) || sign is '\u2028' or '\u2029' or (>= '\u202a' and <= '\u202e') or (>= '\u2066' and <= '\u2069');
}
