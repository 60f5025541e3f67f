using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// One text's glyphs in lines. Shaping doesn't depend on the size, so trying many sizes to fill a rectangle is only arithmetic.
/// Places count from the rectangle's upper left corner, y upwards.
/// </summary>
internal sealed class TextLayout
{
    private readonly RichText rich = new();
    private readonly List<TextGlyph> glyphs = [];
    private readonly List<TextLine> lines = [];
    private readonly List<TextGlyph> dots = [];
    private FontFace face = null!;
    private float nominalSize = 1;
    private string? characters;

    /// <summary>Distance of lines as a factor, and of letters in hundredths of the size.</summary>
    public float LineSpacing { get; set; } = 1;

    public float LetterSpacing { get; set; }

    public float Size { get; private set; }

    public Vector2 Extent { get; private set; }

    public int LineCount => lines.Count;

    public string Characters => characters ??= rich.Characters.ToString();

    public IReadOnlyList<string> Links => rich.Links;

    public FontFace Face => face;

    public List<TextGlyph> Glyphs => glyphs;

    /// <summary>Stand for what was cut off.</summary>
    public List<TextGlyph> Dots => dots;

    public List<TextLine> Lines => lines;

    /// <param name="nominalSize">The size that absolute sizes in the text are meant beside.</param>
    public void Shape(FontModule fonts, string text, Font? font, bool isPlain, bool isCapitals, bool hasEvenDigits, float nominalSize)
    {
        characters = null;
        this.nominalSize = Math.Max(0.01f, nominalSize);
        face = fonts.FaceOf(font, isBold: false);
        rich.Read(text, isPlain, isCapitals);
        TextShaper.Shape(fonts, rich, font, hasEvenDigits, glyphs);
    }

    public TextStyle StyleOf(in TextGlyph glyph) => rich.Styles[glyph.Style].Style;

    /// <summary>Width and height in this size, and whether a word had to be broken. A width of 0 or less is no limit.</summary>
    public (Vector2 Extent, bool HasBrokenWord) Measure(float size, float width)
    {
        var broken = Break(size, width);
        var extent = Vector2.Zero;
        foreach (var line in lines)
            extent = new Vector2(Math.Max(extent.X, line.Width), extent.Y + HeightOf(line));
        return (extent, broken);
    }

    /// <summary>Gives every glyph its place in a rectangle.</summary>
    public void Place(float size, Vector2 room, bool wraps, float alignment, bool isCut)
    {
        Size = size;
        Extent = Measure(size, wraps ? room.X : 0).Extent;
        dots.Clear();
        if (isCut)
            Cut(room);
        var top = 0f;
        var items = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(glyphs);
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[i] with { Top = top, Left = (room.X - lines[i].Width) * alignment };
            lines[i] = line;
            var foot = top - line.Size * face.Ascent - (LineSpacing - 1) * HeightOf(line) / 2;
            var x = line.Left;
            for (var g = line.First; g < line.End; g++)
            {
                ref var glyph = ref items[g];
                glyph.Size = SizeOf(glyph, size);
                glyph.X = x;
                glyph.Y = foot;
                glyph.Line = i;
                glyph.IsTurned = false;
                x += AdvanceOf(glyph, size);
            }
            TurnLeftward(items[line.First..line.End]);
            top -= HeightOf(line);
        }
        PlaceDots();
    }

    /// <summary>Upper left of the place before a character.</summary>
    public Vector2 CaretAt(int index)
    {
        for (var i = 0; i < glyphs.Count; i++)
            if (glyphs[i].Index >= index)
                return new Vector2(BeginningOf(glyphs[i]), lines[glyphs[i].Line].Top);
        var last = lines[^1];
        return glyphs.Count == 0 || glyphs[^1].IsNewLine ? new Vector2(last.Left, last.Top) : new Vector2(EndOf(glyphs[^1]), last.Top);
    }

    /// <summary>The character whose beginning lies nearest to a place.</summary>
    public int IndexAt(Vector2 point)
    {
        var at = lines.Count - 1;
        while (at > 0 && point.Y > lines[at].Top)
            at--;
        var line = lines[at];
        if (line.First == line.End)
            return rich.Characters.Length;
        var end = glyphs[line.End - 1];
        var index = line.End < glyphs.Count ? glyphs[line.End].Index - (end.IsSpace ? 1 : 0) : rich.Characters.Length;
        var distance = end.IsNewLine ? float.PositiveInfinity : MathF.Abs(EndOf(end) - point.X);
        for (var i = line.End - 1; i >= line.First; i--)
        {
            // A letter's marks begin nothing.
            var own = i > line.First && glyphs[i].Index == glyphs[i - 1].Index ? float.PositiveInfinity : MathF.Abs(BeginningOf(glyphs[i]) - point.X);
            if (own <= distance)
                (index, distance) = (glyphs[i].Index, own);
        }
        return index;
    }

    /// <summary>The glyph at a place, such as that of a link; -1 when there is none.</summary>
    public int GlyphAt(Vector2 point)
    {
        for (var i = 0; i < glyphs.Count; i++)
        {
            var line = lines[glyphs[i].Line];
            if (point.Y <= line.Top && point.Y >= line.Top - HeightOf(line) && point.X >= glyphs[i].X && point.X <= glyphs[i].X + AdvanceOf(glyphs[i], Size))
                return i;
        }
        return -1;
    }

    public float HeightOf(in TextLine line) => line.Size * (face.Ascent + face.Descent) * LineSpacing;

    public float AdvanceOf(in TextGlyph glyph, float size)
    {
        var own = SizeOf(glyph, size);
        return glyph.Advance * own + (glyph.Advance > 0 ? own * LetterSpacing / 100 : 0);
    }

    private float BeginningOf(in TextGlyph glyph) => glyph.IsTurned ? glyph.X + AdvanceOf(glyph, Size) : glyph.X;

    private float EndOf(in TextGlyph glyph) => glyph.IsTurned ? glyph.X : glyph.X + AdvanceOf(glyph, Size);

    /// <summary>Orders what is read from right to left, with the numbers and marks in it.</summary>
    private void TurnLeftward(Span<TextGlyph> line)
    {
        for (var first = 0; first < line.Length; first++)
        {
            if (!line[first].IsLeftward)
                continue;
            var (end, next) = (first + 1, first + 1);
            for (; next < line.Length && (line[next].IsLeftward || StandsBetween(line[next])); next++)
                if (!line[next].IsSpace && (line[next].IsLeftward || IsDigit(line[next])))
                    end = next + 1;
            // Where the whole line is theirs, so is the sign at its end, and the blank before a word that is still to be written.
            for (var i = end; first == 0 && next == line.Length && i < next; i++)
                if (!line[i].IsSpace || line[i].Index == rich.Characters.Length - 1)
                    end = i + 1;
            // A number stays as it is, with its point, and so does a score.
            for (var i = first; i < end; i++)
            {
                var number = i;
                while (i < end && IsDigit(line[i]))
                    i += i + 2 < end && IsDigit(line[i + 2]) && CharacterOf(line[i + 1]) is '.' or ',' or ':' or '/' ? 2 : 1;
                if (i > number)
                    Mirror(line[number..i]);
            }
            Mirror(line[first..end]);
            first = end;
        }

        char CharacterOf(in TextGlyph glyph) => rich.Characters[glyph.Index];

        bool IsDigit(in TextGlyph glyph) => char.IsDigit(CharacterOf(glyph));

        bool StandsBetween(in TextGlyph glyph) => !char.IsLetter(CharacterOf(glyph)) && CharacterOf(glyph) is not ('(' or ')' or '[' or ']');

        void Mirror(Span<TextGlyph> part)
        {
            // The last one may be a number's, whose first digit lies farther on.
            var (left, right) = (float.PositiveInfinity, float.NegativeInfinity);
            foreach (ref readonly var glyph in part)
                (left, right) = (Math.Min(left, glyph.X), Math.Max(right, glyph.X + AdvanceOf(glyph, Size)));
            foreach (ref var glyph in part)
                (glyph.X, glyph.IsTurned) = (left + right - glyph.X - AdvanceOf(glyph, Size), !glyph.IsTurned);
        }
    }

    private float SizeOf(in TextGlyph glyph, float size)
    {
        var own = rich.Styles[glyph.Style].Style.Size;
        return own == 0 ? size : own < 0 ? -own * size : own * size / nominalSize;
    }

    private bool Break(float size, float width)
    {
        lines.Clear();
        if (width <= 0)
            width = float.PositiveInfinity;
        // A text that was measured to exactly this width must not wrap for a rounding.
        width += 0.01f;
        var hasBrokenWord = false;
        var (first, may, x) = (0, -1, 0f);
        for (var i = 0; i < glyphs.Count; i++)
        {
            var glyph = glyphs[i];
            if (glyph.IsNewLine)
            {
                AddLine(first, i + 1, size);
                (first, may, x) = (i + 1, -1, 0);
                continue;
            }
            if (glyph.MayBreakBefore && i > first)
                may = i;
            var advance = AdvanceOf(glyph, size);
            if (x + advance > width && !glyph.IsSpace && i > first)
            {
                hasBrokenWord |= may <= first;
                var at = may > first ? may : i;
                AddLine(first, at, size);
                (first, may, x) = (at, -1, 0);
                i = at - 1;
                continue;
            }
            x += advance;
        }
        AddLine(first, glyphs.Count, size);
        return hasBrokenWord;
    }

    private void AddLine(int first, int end, float size)
    {
        var (x, width, largest) = (0f, 0f, 0f);
        for (var i = first; i < end; i++)
        {
            x += AdvanceOf(glyphs[i], size);
            largest = Math.Max(largest, SizeOf(glyphs[i], size));
            if (!glyphs[i].IsSpace)
                width = x;
        }
        lines.Add(new TextLine(first, end, width, largest > 0 ? largest : size));
    }

    /// <summary>Drops the lines that don't fit and ends the last one with dots where something is missing.</summary>
    private void Cut(Vector2 room)
    {
        var (height, count) = (0f, 0);
        while (count < lines.Count && (count == 0 || height + HeightOf(lines[count]) <= room.Y + 0.5f))
            height += HeightOf(lines[count++]);
        var isShort = count < lines.Count;
        if (isShort)
            lines.RemoveRange(count, lines.Count - count);
        for (var i = 0; i < count; i++)
            if (lines[i].Width > room.X + 0.5f || (isShort && i == count - 1))
                lines[i] = WithDots(lines[i], room.X);
        Extent = new Vector2(Math.Min(Extent.X, Math.Max(room.X, 0)), height);
    }

    private TextLine WithDots(TextLine line, float width)
    {
        var shape = face.Shape("…");
        var dotsWidth = shape[0].Advance * Size;
        var (end, x) = (line.End, 0f);
        for (var i = line.First; i < line.End; i++)
        {
            x += AdvanceOf(glyphs[i], Size);
            if (x + dotsWidth <= width)
                continue;
            end = i;
            x -= AdvanceOf(glyphs[i], Size);
            break;
        }
        while (end > line.First && glyphs[end - 1].IsSpace)
            x -= AdvanceOf(glyphs[--end], Size);
        var style = end > line.First ? glyphs[end - 1].Style : 0;
        dots.Add(new TextGlyph { Face = face, Id = shape[0].Id, Advance = shape[0].Advance, Style = style, Index = end, X = x, Line = lines.IndexOf(line) });
        return line with { End = end, Width = x + dotsWidth };
    }

    private void PlaceDots()
    {
        for (var i = 0; i < dots.Count; i++)
        {
            var dot = dots[i];
            var line = lines[dot.Line];
            dot.X += line.Left;
            dot.Y = line.Top - line.Size * face.Ascent - (LineSpacing - 1) * HeightOf(line) / 2;
            dot.Size = Size;
            if (line.End > line.First && glyphs[line.End - 1] is { IsTurned: true } last && last.X < line.Left + 1)
            {
                // The line runs to the left, and makes room for them there.
                dot.X = line.Left;
                foreach (ref var glyph in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(glyphs)[line.First..line.End])
                    glyph.X += AdvanceOf(dot, Size);
            }
            dots[i] = dot;
        }
    }
}
