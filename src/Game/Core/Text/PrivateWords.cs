using System.Text.RegularExpressions;

namespace Sixfold.Game.Core;

/// <summary>Takes out of texts what concerns nobody but the player, before others get to read them.</summary>
internal static partial class PrivateWords
{
    /// <summary>Letters in one piece from which on a mixture of them is no name any more.</summary>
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

    /// <summary>Also of paths only the last name is left.</summary>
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
