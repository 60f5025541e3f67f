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
            return true;
        // Thai writes no blanks between words. A vowel that stands before its consonant always begins a syllable, which has to do where
        // nobody has marked the words.
        return after is >= '\u0E40' and <= '\u0E44' && before is >= '\u0E01' and <= '\u0E5B' && before is not (>= '\u0E40' and <= '\u0E44')
            && !text.Contains('\u200B');
    }

    private static bool IsIdeograph(char c) => c is (>= '\u2E80' and <= '\u9FFF') or (>= '\uF900' and <= '\uFAFF') or (>= '\uFF00' and <= '\uFFEF');
}
