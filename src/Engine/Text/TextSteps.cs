using System.Globalization;
using System.Text;

namespace Sixfold.Engine;

/// <summary>Steps through a text by what people see as one character, and by words.</summary>
internal static class TextSteps
{
    /// <summary>On one letter. No language needs more.</summary>
    public const int MostMarks = 3;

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

    /// <summary>Without the marks that would pile up on one letter and cover the line above.</summary>
    public static string WithFewMarks(string text)
    {
        StringBuilder? rest = null;
        var marks = 0;
        for (var i = 0; i < text.Length; i++)
        {
            marks = text[i] >= '\u0300' && CharUnicodeInfo.GetUnicodeCategory(text[i]) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark ? marks + 1 : 0;
            if (marks > MostMarks)
                rest ??= new StringBuilder(text, 0, i, text.Length);
            else
                rest?.Append(text[i]);
        }
        return rest?.ToString() ?? text;
    }

    private static bool IsWord(char c) => char.IsLetterOrDigit(c) || char.IsSurrogate(c) || c is '_' or '\'' || CharUnicodeInfo.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
}
