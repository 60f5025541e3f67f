using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Rectangles as content writes them: where it hangs, its size, then how far from there. The pivot lies where it hangs.
/// <list type="bullet">
/// <item>"fill", "fill 20", "fill 20 10" (sides, top and bottom) or "fill left bottom right top": follows the parent</item>
/// <item>"center 900 520", "top-left 200 80 24 -24": fixed width and height, then x and y from that corner, edge or centre</item>
/// <item>"across-top 88", "across-middle 88 -40", "across-bottom 88 0 24 24": full width, height, y, margins left and right</item>
/// <item>"down-left 300", "down-center 300 0", "down-right 300 0 24 24": full height, width, x, margins bottom and top</item>
/// </list>
/// </summary>
public static class RectText
{
    public static void Apply(string text, RectTransform rect)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0)
            throw new FormatException("expected a rectangle such as \"center 900 520\".");
        var n = new float[parts.Length - 1];
        for (var i = 0; i < n.Length; i++)
            n[i] = ValueText.Numbers(parts[i + 1], 1)[0];

        var where = parts[0];
        if (where == "fill")
        {
            var (left, bottom, right, top) = n.Length switch
            {
                0 => (0f, 0f, 0f, 0f),
                1 => (n[0], n[0], n[0], n[0]),
                2 => (n[0], n[1], n[0], n[1]),
                4 => (n[0], n[1], n[2], n[3]),
                _ => throw new FormatException($"expected \"fill\" with 0, 1, 2 or 4 margins, found \"{text}\"."),
            };
            Anchor(rect, Vector2.Zero, Vector2.One, new Vector2(0.5f));
            rect.OffsetMin = new Vector2(left, bottom);
            rect.OffsetMax = new Vector2(-right, -top);
        }
        else if (where.StartsWith("across-", StringComparison.Ordinal) && n.Length is 1 or 2 or 4)
        {
            var y = where switch { "across-top" => 1, "across-middle" => 0.5f, "across-bottom" => 0, _ => throw Unknown(text) };
            var (left, right) = n.Length == 4 ? (n[2], n[3]) : (0, 0);
            Anchor(rect, new Vector2(0, y), new Vector2(1, y), new Vector2(0.5f, y));
            rect.SizeDelta = new Vector2(-left - right, n[0]);
            rect.AnchoredPosition = new Vector2((left - right) / 2, n.Length > 1 ? n[1] : 0);
        }
        else if (where.StartsWith("down-", StringComparison.Ordinal) && n.Length is 1 or 2 or 4)
        {
            var x = where switch { "down-left" => 0, "down-center" => 0.5f, "down-right" => 1, _ => throw Unknown(text) };
            var (bottom, top) = n.Length == 4 ? (n[2], n[3]) : (0, 0);
            Anchor(rect, new Vector2(x, 0), new Vector2(x, 1), new Vector2(x, 0.5f));
            rect.SizeDelta = new Vector2(n[0], -bottom - top);
            rect.AnchoredPosition = new Vector2(n.Length > 1 ? n[1] : 0, (bottom - top) / 2);
        }
        else if (n.Length is 2 or 4)
        {
            var at = where switch
            {
                "center" => new Vector2(0.5f, 0.5f),
                "top" => new Vector2(0.5f, 1),
                "bottom" => new Vector2(0.5f, 0),
                "left" => new Vector2(0, 0.5f),
                "right" => new Vector2(1, 0.5f),
                "top-left" => new Vector2(0, 1),
                "top-right" => new Vector2(1, 1),
                "bottom-left" => new Vector2(0, 0),
                "bottom-right" => new Vector2(1, 0),
                _ => throw Unknown(text),
            };
            Anchor(rect, at, at, at);
            rect.SizeDelta = new Vector2(n[0], n[1]);
            rect.AnchoredPosition = n.Length == 4 ? new Vector2(n[2], n[3]) : Vector2.Zero;
        }
        else
        {
            throw Unknown(text);
        }
    }

    private static void Anchor(RectTransform rect, Vector2 min, Vector2 max, Vector2 pivot) => (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (min, max, pivot);

    private static FormatException Unknown(string text) => new($"expected a rectangle such as \"center 900 520\" or \"across-top 88\", found \"{text}\".");
}
