using System.Globalization;
using System.Text;

namespace Sixfold.Engine;

/// <summary>Turns the characters of a rich text into glyphs, piece by piece, each from a font that has it.</summary>
internal static class TextShaper
{
    public static void Shape(FontModule fonts, RichText rich, Font? font, bool hasEvenDigits, List<TextGlyph> glyphs)
    {
        glyphs.Clear();
        var text = rich.Characters;
        for (var s = 0; s < rich.Styles.Count; s++)
        {
            var (start, style) = rich.Styles[s];
            var end = s + 1 < rich.Styles.Count ? rich.Styles[s + 1].Start : text.Length;
            var face = fonts.FaceOf(font, style.IsBold);
            for (var at = start; at < end;)
                at = ShapePiece(fonts, text, at, end, face, s, hasEvenDigits, glyphs);
        }
    }

    /// <summary>Adds the piece that begins here and answers with where it ends.</summary>
    private static int ShapePiece(
        FontModule fonts, ReadOnlySpan<char> text, int at, int end, FontFace face, int style, bool hasEvenDigits, List<TextGlyph> glyphs)
    {
        var first = text[at];
        if (first is ' ' or '\n' or '\u00A0' or '\u200B')
        {
            glyphs.Add(new TextGlyph
            {
                Face = face,
                Index = at,
                Style = style,
                IsSpace = true,
                IsNewLine = first == '\n',
                Advance = first is ' ' or '\u00A0' ? face.SpaceAdvance : 0,
            });
            return at + 1;
        }
        // Digits stand alone: a number that changes every frame then consists of pieces that are known.
        if (char.IsAsciiDigit(first) && face.Has(first))
        {
            var digit = face.Shape(text.Slice(at, 1))[0];
            var advance = hasEvenDigits ? face.DigitAdvance : digit.Advance;
            glyphs.Add(new TextGlyph
            {
                Face = face,
                Id = digit.Id,
                Index = at,
                Style = style,
                Advance = advance,
                OffsetX = digit.X + (advance - digit.Advance) / 2,
                MayBreakBefore = LineBreaks.IsAllowed(text, at),
            });
            return at + 1;
        }
        var (stop, own) = FindPiece(fonts, text, at, end, face);
        var isLeftward = LeftwardScript(first) != 0;
        var last = -1;
        var seen = own.Shape(text[at..stop]);
        for (var i = 0; i < seen.Length; i++)
        {
            // In the order in which they are read, or lines would begin with the end.
            var shaped = seen[isLeftward ? seen.Length - 1 - i : i];
            var index = at + shaped.Cluster;
            glyphs.Add(new TextGlyph
            {
                Face = own,
                Id = shaped.Id,
                Index = index,
                Style = style,
                IsSpace = isLeftward && text[index] is ' ' or '\u00A0',
                IsLeftward = isLeftward,
                Advance = shaped.Advance,
                OffsetX = shaped.X,
                OffsetY = shaped.Y,
                // A letter and its marks are several glyphs.
                MayBreakBefore = index != last && LineBreaks.IsAllowed(text, index),
            });
            last = index;
        }
        return stop;
    }

    /// <summary>As far as one font and one direction reach, whole characters with all their marks.</summary>
    private static (int End, FontFace Face) FindPiece(FontModule fonts, ReadOnlySpan<char> text, int at, int end, FontFace wanted)
    {
        var face = FaceAt(fonts, text, at, wanted);
        if (IsArabicDigit(text[at]))
            return (at + 1, face);
        var leftward = LeftwardScript(text[at]);
        var isLeftward = leftward != 0;
        var stop = at;
        while (stop < end)
        {
            var next = text[stop];
            if (stop > at && (next is '\n' or '\u200B' || (!isLeftward && (next is ' ' or '\u00A0' || char.IsAsciiDigit(next)))))
                break;
            var isNeutral = isLeftward && next is ' ' or '\u00A0';
            if (stop > at && !isNeutral && (LeftwardScript(next) != leftward || FaceAt(fonts, text, stop, wanted) != face))
                break;
            stop += next < '\u0300' ? AsciiLength(text, stop, end) : StringInfo.GetNextTextElementLength(text[stop..end]);
        }
        while (isLeftward && stop > at + 1 && text[stop - 1] == ' ')
            stop--;
        return (stop, face);
    }

    /// <summary>Plain letters are one character unless a mark follows.</summary>
    private static int AsciiLength(ReadOnlySpan<char> text, int at, int end) =>
        at + 1 < end && text[at + 1] >= '\u0300' ? StringInfo.GetNextTextElementLength(text[at..end]) : 1;

    private static FontFace FaceAt(FontModule fonts, ReadOnlySpan<char> text, int at, FontFace wanted) =>
        Rune.DecodeFromUtf16(text[at..], out var rune, out _) == System.Buffers.OperationStatus.Done ? fonts.For(rune.Value, wanted) : wanted;

    /// <summary>Numbers run from left to right in Arabic, too.</summary>
    private static bool IsArabicDigit(char c) => c is (>= '\u0660' and <= '\u0669') or (>= '\u06F0' and <= '\u06F9');

    /// <summary>Scripts written from right to left, which are shaped apart; 0 for all others.</summary>
    private static int LeftwardScript(char c) => c switch
    {
        _ when IsArabicDigit(c) => 0,
        (>= '\u0590' and <= '\u05FF') or (>= '\uFB1D' and <= '\uFB4F') => 1,
        (>= '\u0600' and <= '\u08FF') or (>= '\uFB50' and <= '\uFDFF') or (>= '\uFE70' and <= '\uFEFE') => 2,
        _ => 0,
    };
}
