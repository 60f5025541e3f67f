using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>The quads of a <see cref="Label"/>: shadows first, then outlines, then the letters, so that none covers its neighbour.</summary>
internal static class LabelShapes
{
    public static void Build(Label label, TextLayout text, MeshBuilder mesh)
    {
        var origin = label.Origin(text);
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

    private static void AddUnderlines(Label label, TextLayout text, MeshBuilder mesh, Vector2 origin)
    {
        foreach (var line in text.Lines)
            for (var i = line.First; i < line.End; i++)
            {
                var glyph = text.Glyphs[i];
                var style = text.StyleOf(glyph);
                if (!style.IsUnderlined || glyph.IsNewLine)
                    continue;
                var from = origin + new Vector2(glyph.X, glyph.Y - glyph.Size * 0.14f);
                var to = from + new Vector2(text.AdvanceOf(glyph, text.Size), glyph.Size * 0.06f);
                mesh.AddWhite(mesh.Snap(from), mesh.Snap(from) + mesh.SnapLength(to - from), ColorOf(label, style));
            }
    }

    /// <summary>A colour in the text replaces the label's but keeps to its opacity.</summary>
    private static Color ColorOf(Label label, in TextStyle style) =>
        style.Color is { } own ? own.WithAlpha(own.A * label.ShownColor.A) : label.ShownColor;
}
