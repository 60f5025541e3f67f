namespace Sixfold.Engine;

/// <summary>Where a line may end, by simple rules that hold for the scripts of the game's languages.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = "、。，．・：；！？）］｝」』】〉》ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々…‥%)]},.!?:;";
    private const string NeverLast = "（［｛「『【〈《([{$€£¥";

    public static bool IsAllowed(ReadOnlySpan<char> text, int at)
    {
        if (at == 0)
            return false;
        var (before, after) = (text[at - 1], text[at]);
        // French puts a blank before these marks, which stay with their word.
        if (before is ' ' && after is '!' or '?' or ':' or ';' or '»' or '…')
            return false;
        if (before is ' ' or '\u200B' or '\u3000')
            return true;
        if (after is ' ' || NeverFirst.Contains(after) || NeverLast.Contains(before))
            return false;
        if (before is '-' or '–' or '—' or '/')
            return char.IsLetter(after);
        if (IsIdeograph(before) || IsIdeograph(after))
            return IsJapaneseWordEnd(before, after);
        // Thai writes no blanks between words. A vowel that stands before its consonant always begins a syllable, so break there when the
        // text doesn't mark its words.
        return after is >= '\u0E40' and <= '\u0E44' && before is >= '\u0E01' and <= '\u0E5B' && before is not (>= '\u0E40' and <= '\u0E44')
            && !text.Contains('\u200B');
    }

    /// <summary>
    /// Japanese writes no blanks either. Its words begin with one kind of letters and end with another: round ones are their endings, and
    /// a number belongs to what it counts.
    /// </summary>
    private static bool IsJapaneseWordEnd(char before, char after) =>
        before is >= '\u3001' and <= '\u303F'
        || (!char.IsAsciiDigit(before) && KindOf(after) != Letters.Round && KindOf(before) != KindOf(after));

    private static Letters KindOf(char c) => c switch
    {
        >= '\u3040' and <= '\u309F' => Letters.Round,
        >= '\u30A0' and <= '\u30FF' => Letters.Angular,
        _ => IsIdeograph(c) ? Letters.Signs : Letters.Foreign,
    };

    private static bool IsIdeograph(char c) => c is (>= '\u2E80' and <= '\u9FFF') or (>= '\uF900' and <= '\uFAFF') or (>= '\uFF00' and <= '\uFFEF');

    private enum Letters
    {
        Foreign,
        Round,
        Angular,
        Signs,
    }
}
