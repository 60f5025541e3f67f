using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>Finds the font for a character: the wanted one, else the first in "Fonts" that has it, else one of the system.</summary>
internal sealed class FontModule : WorldModule
{
    private const string DefaultPath = "Fonts/NotoSans-Regular";

    private readonly Dictionary<(Font?, bool), FontFace> faces = [];
    private readonly Dictionary<(int, bool), FontFace?> fallbacks = [];
    private readonly List<FontFace> ofSystem = [];
    private List<string>? paths;
    private FontFace? plain;

    /// <summary>The font's own face, or that of its bold twin.</summary>
    public FontFace FaceOf(Font? font, bool isBold)
    {
        if (faces.TryGetValue((font, isBold), out var known))
            return known;
        var path = font?.Path ?? DefaultPath;
        var twin = isBold ? path.Replace("-Regular", "-Bold") : path;
        var face = twin != path || font is null ? World.Content.Load<Font>(twin)?.Face : null;
        return faces[(font, isBold)] = face ?? font?.Face ?? Plain();
    }

    /// <summary>A face that has the character, or the wanted one when none has.</summary>
    public FontFace For(int codepoint, FontFace wanted)
    {
        if (wanted.Has(codepoint))
            return wanted;
        var isBold = wanted.IsBold;
        if (!fallbacks.TryGetValue((codepoint, isBold), out var found))
            fallbacks.Add((codepoint, isBold), found = Search(codepoint, isBold));
        return found ?? wanted;
    }

    protected internal override void OnShutdown()
    {
        foreach (var face in ofSystem)
            face.Dispose();
    }

    private FontFace? Search(int codepoint, bool isBold)
    {
        paths ??= [.. World.Content.AllPaths.Where(p => p.StartsWith("Fonts/", StringComparison.Ordinal))];
        FontFace? other = null;
        foreach (var path in paths)
        {
            if (World.Content.FindFile(path, ".ttf", ".otf") is null || World.Content.Load<Font>(path)?.Face is not { } face || !face.Has(codepoint))
                continue;
            if (face.IsBold == isBold)
                return face;
            other ??= face;
        }
        if (other is not null)
            return other;
        foreach (var face in ofSystem)
            if (face.Has(codepoint))
                return face;
        return SKFontManager.Default.MatchCharacter(codepoint) is { } match ? OfSystem(match) : null;
    }

    /// <summary>For worlds without fonts of their own.</summary>
    private FontFace Plain() => plain ??= OfSystem(SKTypeface.FromFamilyName("Noto Sans") ?? SKTypeface.Default);

    private FontFace OfSystem(SKTypeface typeface)
    {
        var face = new FontFace(typeface);
        ofSystem.Add(face);
        return face;
    }
}
