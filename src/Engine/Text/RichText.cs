using System.Globalization;

namespace Sixfold.Engine;

/// <summary>Takes the tags out of a text and keeps what they say. Reused, so that texts which change often cost little.</summary>
internal sealed class RichText
{
    /// <summary>More than anyone reads; the rest is cut.</summary>
    public const int MaxLength = 16_384;

    /// <summary>Begins no tag, as none begins with a control character; that one isn't shown.</summary>
    public const string PlainBracket = "<\u0001";

    private readonly List<(string Tag, TextStyle Before)> open = [];
    private char[] characters = new char[64];
    private int length;

    public ReadOnlySpan<char> Characters => characters.AsSpan(0, length);

    /// <summary>Styles by the character they begin at, the first at 0.</summary>
    public List<(int Start, TextStyle Style)> Styles { get; } = [];

    public List<string> Links { get; } = [];

    public void Read(string text, bool isPlain, bool isCapitals)
    {
        length = 0;
        Styles.Clear();
        Links.Clear();
        open.Clear();
        Styles.Add((0, TextStyle.Plain));
        var end = Math.Min(text.Length, MaxLength);
        if (end < text.Length && char.IsHighSurrogate(text[end - 1]))
            end--;
        if (characters.Length < end)
            characters = new char[Math.Max(end, characters.Length * 2)];
        for (var i = 0; i < end; i++)
        {
            if (text[i] == '<' && !isPlain && ReadTag(text.AsSpan(i, end - i)) is var used and > 0)
            {
                i += used - 1;
                continue;
            }
            Add(text[i], isCapitals);
        }
    }

    /// <summary>What stands for a character; 0 for one that is left out.</summary>
    public static char Shown(char character) => character switch
    {
        '\t' => ' ',
        '\n' or '\u2028' or '\u2029' or '\u0085' => '\n',
        < ' ' or (>= '\u007F' and < '\u00A0') => '\0',
        // Marks that turn the direction of all that follows would reach beyond the text they came in.
        (>= '\u202A' and <= '\u202E') or (>= '\u2066' and <= '\u2069') or '\uFEFF' => '\0',
        _ => character,
    };

    private void Add(char character, bool isCapitals)
    {
        character = Shown(character);
        if (character != '\0')
            characters[length++] = isCapitals ? Label.CapitalOf(character) : character;
    }

    /// <summary>Length of the tag that the text begins with; 0 when it is none.</summary>
    private int ReadTag(ReadOnlySpan<char> text)
    {
        var close = text[..Math.Min(text.Length, 256)].IndexOf('>');
        if (close < 2)
            return 0;
        var tag = text[1..close];
        if (tag is "br" or "br/" or "br /")
        {
            characters[length++] = '\n';
            return close + 1;
        }
        var known = tag[0] == '/' ? Close(tag[1..]) : Open(tag);
        return known ? close + 1 : 0;
    }

    private bool Open(ReadOnlySpan<char> tag)
    {
        var style = Styles[^1].Style;
        var equals = tag.IndexOf('=');
        var name = equals < 0 ? tag : tag[..equals];
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim().Trim('"').Trim('\'');
        string key;
        switch (name)
        {
            case "b":
                (key, style) = ("b", style with { IsBold = true });
                break;
            case "i":
                (key, style) = ("i", style with { IsItalic = true });
                break;
            case "u":
                (key, style) = ("u", style with { IsUnderlined = true });
                break;
            case "color" when ReadColor(value, out var color):
                (key, style) = ("color", style with { Color = color });
                break;
            case "size" when ReadSize(value, style.Size, out var size):
                (key, style) = ("size", style with { Size = size });
                break;
            case "link" when !value.IsEmpty:
                Links.Add(value.ToString());
                (key, style) = ("link", style with { Link = Links.Count - 1 });
                break;
            default:
                if (tag[0] != '#' || !Color.TryParse(tag, out var shortColor))
                    return false;
                (key, style) = ("color", style with { Color = shortColor });
                break;
        }
        open.Add((key, Styles[^1].Style));
        Begin(style);
        return true;
    }

    /// <summary>Takes back what the last such tag changed, and only that: tags may overlap.</summary>
    private bool Close(ReadOnlySpan<char> name)
    {
        if (name is not ("b" or "i" or "u" or "color" or "size" or "link"))
            return false;
        for (var i = open.Count - 1; i >= 0; i--)
        {
            if (!name.SequenceEqual(open[i].Tag))
                continue;
            var before = open[i].Before;
            open.RemoveAt(i);
            var style = Styles[^1].Style;
            Begin(name switch
            {
                "b" => style with { IsBold = before.IsBold },
                "i" => style with { IsItalic = before.IsItalic },
                "u" => style with { IsUnderlined = before.IsUnderlined },
                "color" => style with { Color = before.Color },
                "size" => style with { Size = before.Size },
                _ => style with { Link = before.Link },
            });
            break;
        }
        return true;
    }

    private void Begin(TextStyle style)
    {
        if (Styles[^1].Start == length)
            Styles[^1] = (length, style);
        else
            Styles.Add((length, style));
    }

    private static bool ReadColor(ReadOnlySpan<char> value, out Color color)
    {
        if (Color.TryParse(value, out color))
            return true;
        Color? named = value switch
        {
            "white" => Color.White,
            "black" => Color.Black,
            "red" => new Color(1, 0, 0),
            "green" => new Color(0, 0.5f, 0),
            "blue" => new Color(0, 0, 1),
            "yellow" => new Color(1, 0.92f, 0.02f),
            "orange" => new Color(1, 0.5f, 0),
            "grey" or "gray" => new Color(0.5f, 0.5f, 0.5f),
            _ => null,
        };
        color = named ?? default;
        return named is not null;
    }

    /// <summary>"30" is that size, "80%" a part of the text's own.</summary>
    private static bool ReadSize(ReadOnlySpan<char> value, float before, out float size)
    {
        var isPart = value.EndsWith("%");
        if (!float.TryParse(isPart ? value[..^1] : value, NumberStyles.Float, CultureInfo.InvariantCulture, out size) || size <= 0 || size > 1000)
            return false;
        if (isPart)
            size = before > 0 ? before * size / 100 : -size / 100;
        return true;
    }
}
