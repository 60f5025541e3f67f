using System.Text.RegularExpressions;

namespace Sixfold.Game.Core;

/// <summary>Removes from texts what concerns only the player, before others read them.</summary>
internal static partial class PrivateWords
{
    /// <summary>A mixture of letters and digits without a break, from this length on, is a key and no name.</summary>
    private const int ShortestKey = 22;

    private static readonly string Home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>Home folders become "~", and whatever looks like a key is left out.</summary>
    public static string Hide(string text)
    {
        if (Home.Length > 1)
            text = text.Replace(Home, "~", StringComparison.OrdinalIgnoreCase).Replace(Home.Replace("\\", "\\\\"), "~", StringComparison.OrdinalIgnoreCase);
        text = HomeOfAnybody().Replace(text, "~");
        return LongWord().Replace(text, static word => LooksLikeKey(word.Value) ? "(key)" : word.Value);
    }

    /// <summary>Like <see cref="Hide"/>, and leaves only the last name of each path.</summary>
    public static string HidePaths(string text) => Folders().Replace(Hide(text), "");

    /// <summary>Keys are written in base 64, where a slash is a letter, or in hexadecimal digits; paths have many slashes and names few digits.</summary>
    private static bool LooksLikeKey(string word)
    {
        foreach (var piece in word.Split('/'))
            if (piece.Length >= ShortestKey && piece.Count(char.IsAsciiDigit) >= 2 && (IsHexadecimal(piece) || (piece.Any(char.IsAsciiLetterLower) && piece.Any(char.IsAsciiLetterUpper))))
                return true;
        return false;
    }

    private static bool IsHexadecimal(string piece) => piece.All(static sign => char.IsAsciiHexDigit(sign) || sign == '-');

    [GeneratedRegex("""(/home/|/Users/|[A-Za-z]:(\\\\|\\|/)Users(\\\\|\\|/))[^/\\\s"':;,<>|)]+""", RegexOptions.IgnoreCase)]
    private static partial Regex HomeOfAnybody();

    [GeneratedRegex("[A-Za-z0-9+/=_-]{32,}")]
    private static partial Regex LongWord();

    [GeneratedRegex("""(~|[A-Za-z]:)?[/\\]([^/\\\s"':;,<>|()]+[/\\]+)+""")]
    private static partial Regex Folders();
}
