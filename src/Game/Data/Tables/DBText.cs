using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>
/// How values are written as text in both databases. The texts are hashed and compared, so their form is fixed:
/// floats have 7 significant digits and doubles 15, dates are seconds since the year 1.
/// </summary>
public static class DBText
{
    private static readonly CultureInfo Culture = CultureInfo.InvariantCulture;

    public static string? Write(object? value) => value switch
    {
        null => null,
        string text => text,
        int number => number.ToString(Culture),
        long number => number.ToString(Culture),
        float number => number.ToString("G7", Culture),
        double number => number.ToString("G15", Culture),
        bool flag => flag ? "True" : "False",
        // In whole milliseconds, as they are read: a date must not look changed after the next start.
        DateTime date => (Math.Round((double)date.Ticks / TimeSpan.TicksPerMillisecond) / 1000).ToString("G15", Culture),
        _ => throw new ArgumentException($"A stored field can't have the type {value.GetType().Name}."),
    };

    /// <summary>The value that the text stands for, or the type's default when it stands for none.</summary>
    public static object Read(Type type, string text)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(int))
            return int.TryParse(text, NumberStyles.Integer, Culture, out var number) ? number : 0;
        if (type == typeof(float))
            return float.TryParse(text, NumberStyles.Float, Culture, out var number) ? number : 0f;
        if (type == typeof(bool))
            return bool.TryParse(text, out var flag) && flag;
        if (type == typeof(long))
            return long.TryParse(text, NumberStyles.Integer, Culture, out var number) ? number : 0L;
        if (type == typeof(double))
            return double.TryParse(text, NumberStyles.Float, Culture, out var number) ? number : 0d;
        if (type == typeof(DateTime))
            return double.TryParse(text, NumberStyles.Float, Culture, out var seconds) ? ReadDate(seconds) : DateTime.MinValue;

        throw new ArgumentException($"A stored field can't have the type {type.Name}.");
    }

    // 15 digits hold a date of our time to a tenth of a millisecond; whole milliseconds come back as they went.
    private static DateTime ReadDate(double seconds)
    {
        var milliseconds = Math.Round(seconds * 1000);
        return milliseconds >= 0 && milliseconds <= DateTime.MaxValue.Ticks / TimeSpan.TicksPerMillisecond
            ? new DateTime((long)milliseconds * TimeSpan.TicksPerMillisecond)
            : DateTime.MinValue;
    }
}
