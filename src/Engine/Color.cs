using System.Globalization;

namespace Sixfold.Engine;

/// <summary>Red, green, blue and opacity, each 0 to 1 (red, green and blue may be brighter), as the eye sees them (sRGB).</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);

    public static Color Black => new(0, 0, 0);

    public static Color Clear => new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>"#RRGGBB", "#RRGGBBAA", or three or four numbers from 0 to 1.</summary>
    public static Color Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, out var color) ? color : throw new FormatException($"expected a colour such as #FFB52E, found \"{text}\".");

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        color = White;
        if (text.StartsWith("#"))
        {
            text = text[1..];
            if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var bits))
                return false;
            if (text.Length == 6)
                bits = (bits << 8) | 255;
            color = FromBytes((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
            return true;
        }
        Span<float> parts = stackalloc float[4];
        parts[3] = 1;
        var count = 0;
        foreach (var range in text.SplitAny(' ', ','))
        {
            if (text[range].IsEmpty)
                continue;
            if (count == 4 || !float.TryParse(text[range], NumberStyles.Float, CultureInfo.InvariantCulture, out parts[count++]))
                return false;
        }
        color = new Color(parts[0], parts[1], parts[2], parts[3]);
        return count >= 3;
    }

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>Between two colours; the factor is held between 0 and 1.</summary>
    public static Color Lerp(Color from, Color to, float factor)
    {
        factor = Math.Clamp(factor, 0, 1);
        return new Color(from.R + (to.R - from.R) * factor, from.G + (to.G - from.G) * factor, from.B + (to.B - from.B) * factor, from.A + (to.A - from.A) * factor);
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>"#RRGGBBAA".</summary>
    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    private static int Byte(float value) => (int)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
