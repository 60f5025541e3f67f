using System.Globalization;

namespace Sixfold.Engine;

/// <summary>Steps through a text by what people see as one character, and by words.</summary>
internal static class TextSteps
{
    public static int After(string text, int at) => at >= text.Length ? text.Length : at + StringInfo.GetNextTextElementLength(text, at);

    public static int Before(string text, int at)
    {
        if (at <= 1)
            return 0;
        // An element can only be told from its beginning; none that matters is longer than this.
        var from = Math.Max(0, at - 64);
        if (char.IsLowSurrogate(text[from]))
            from++;
        while (true)
        {
            var next = After(text, from);
            if (next >= at)
                return from;
            from = next;
        }
    }

    public static int WordStart(string text, int at)
    {
        at = Math.Clamp(at, 0, text.Length);
        while (at > 0 && IsWord(text[at - 1]))
            at--;
        return at;
    }

    public static int WordEnd(string text, int at)
    {
        while (at < text.Length && IsWord(text[at]))
            at++;
        return at;
    }

    public static int WordBefore(string text, int at)
    {
        while (at > 0 && !IsWord(text[at - 1]))
            at--;
        return WordStart(text, at);
    }

    public static int WordAfter(string text, int at)
    {
        at = WordEnd(text, at);
        while (at < text.Length && !IsWord(text[at]))
            at++;
        return at;
    }

    /// <summary>The beginning of a text, whole characters only.</summary>
    public static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        if (length <= 0)
            return "";
        var end = Before(text, length + 1);
        return text[..end];
    }

    private static bool IsWord(char c) => char.IsLetterOrDigit(c) || char.IsSurrogate(c) || c is '_' or '\'' || CharUnicodeInfo.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
}
