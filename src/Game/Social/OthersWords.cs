namespace Sixfold.Game.Social;

/// <summary>What other players wrote, as it is shown: as they typed it, in one line and no longer than anybody needs.</summary>
internal static class OthersWords
{
    private const int LongestName = 64, LongestLine = 200;

    public static string Name(string name) => Trim(name, LongestName);

    public static string Line(string line) => Trim(line, LongestLine);

    private static string Trim(string words, int longest)
    {
        // Don't cut a sign that takes two characters in half.
        if (words.Length > longest)
            words = words[..(char.IsHighSurrogate(words[longest - 1]) ? longest - 1 : longest)];
        return words.Any(IsNone) ? string.Concat(words.Select(static sign => IsNone(sign) ? ' ' : sign)) : words;
    }

    /// <summary>
    /// Signs that would break the line or reverse the text after them. No text field lets a player type them, so only a changed program
    /// sends them.
    /// </summary>
    private static bool IsNone(char sign) => char.IsControl(sign) || sign is '\u2028' or '\u2029' or (>= '\u202a' and <= '\u202e') or (>= '\u2066' and <= '\u2069');
}
