using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>The quads of a <see cref="Label"/>: shadows first, then outlines, then the letters, so that none covers its neighbour.</summary>
internal static class LabelShapes
{
    private static readonly Color SelectionColor = Color.FromBytes(0x3F, 0xA0, 0xFF, 0x80);

    public static void Build(Label label, TextLayout text, MeshBuilder mesh)
    {
        var origin = label.Origin(text);
        AddMarks(label, text, mesh, origin);
        if (label.ShadowOffset != Vector2.Zero)
            AddAll(label, text, mesh, origin + label.ShadowOffset, label.ShadowColor, label.OutlineWidth);
        if (label.OutlineWidth > 0)
            AddAll(label, text, mesh, origin, label.OutlineColor, label.OutlineWidth);
        AddAll(label, text, mesh, origin, null, 0);
        AddUnderlines(label, text, mesh, origin);
    }

    private static void AddAll(Label label, TextLayout text, MeshBuilder mesh, Vector2 origin, Color? color, float outline)
    {
        foreach (ref readonly var line in CollectionsMarshal.AsSpan(text.Lines))
            foreach (ref readonly var glyph in CollectionsMarshal.AsSpan(text.Glyphs)[line.First..line.End])
                if (!glyph.IsSpace)
                    Add(label, text, glyph, mesh, origin, color, outline);
        foreach (ref readonly var dot in CollectionsMarshal.AsSpan(text.Dots))
            Add(label, text, dot, mesh, origin, color, outline);
    }

    private static void Add(Label label, TextLayout text, in TextGlyph glyph, MeshBuilder mesh, Vector2 origin, Color? color, float outline)
    {
        var style = text.StyleOf(glyph);
        var own = ColorOf(label, style);
        var shown = color is { } fixedColor ? fixedColor.WithAlpha(fixedColor.A * own.A) : own;
        var foot = origin + new Vector2(glyph.X, glyph.Y) + new Vector2(glyph.OffsetX, glyph.OffsetY) * glyph.Size;
        mesh.AddGlyph(glyph.Face, glyph.Id, foot, glyph.Size, shown, outline, style.IsItalic);
    }

    private static void AddMarks(Label label, TextLayout text, MeshBuilder mesh, Vector2 origin)
    {
        var marks = label.Marks;
        if (marks.To > marks.From)
            foreach (ref readonly var line in CollectionsMarshal.AsSpan(text.Lines))
            {
                var (from, to) = (float.MaxValue, float.MinValue);
                foreach (ref readonly var glyph in CollectionsMarshal.AsSpan(text.Glyphs)[line.First..line.End])
                    if (glyph.Index >= marks.From && glyph.Index < marks.To)
                        (from, to) = (Math.Min(from, glyph.X), Math.Max(to, glyph.X + Math.Max(text.AdvanceOf(glyph, text.Size), 4)));
                if (to > from)
                    mesh.AddWhite(mesh.Snap(origin + new Vector2(from, line.Top - text.HeightOf(line))), mesh.Snap(origin + new Vector2(to, line.Top)), SelectionColor);
            }
        if (!marks.ShowsCaret)
            return;
        var caret = origin + text.CaretAt(marks.Caret);
        var height = text.Size * (text.Face.Ascent + text.Face.Descent);
        var foot = mesh.Snap(caret - new Vector2(1, height * 0.92f));
        mesh.AddWhite(foot, foot + mesh.SnapLength(new Vector2(2.5f, height * 0.84f)), label.ShownColor);
    }

    /// <summary>One line below each unbroken run of a style.</summary>
    private static void AddUnderlines(Label label, TextLayout text, MeshBuilder mesh, Vector2 origin)
    {
        foreach (ref readonly var line in CollectionsMarshal.AsSpan(text.Lines))
            for (var i = line.First; i < line.End; i++)
            {
                var first = text.Glyphs[i];
                var style = text.StyleOf(first);
                if (!style.IsUnderlined)
                    continue;
                while (i + 1 < line.End && text.Glyphs[i + 1].Style == first.Style && !text.Glyphs[i + 1].IsNewLine)
                    i++;
                var last = text.Glyphs[i];
                if (last.X < first.X)
                    (first, last) = (last, first);
                var from = mesh.Snap(origin + new Vector2(first.X, first.Y - first.Size * 0.14f));
                var length = last.X + text.AdvanceOf(last, text.Size) - first.X;
                mesh.AddWhite(from, from + mesh.SnapLength(new Vector2(length, first.Size * 0.06f)), ColorOf(label, style));
            }
    }

    /// <summary>A colour in the text replaces the label's but keeps to its opacity.</summary>
    private static Color ColorOf(Label label, in TextStyle style) =>
        style.Color is { } own ? own.WithAlpha(own.A * label.ShownColor.A) : label.ShownColor;
}
