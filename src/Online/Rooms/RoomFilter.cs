using System.Globalization;
using System.Text.RegularExpressions;

namespace Sixfold.Online.Rooms;

/// <summary>Tests for "=" or "&lt;&gt;" joined by "and", compared as values: numbers by their amount, texts letter by letter.</summary>
internal sealed partial class RoomFilter
{
    private const int MaxLength = 1000;

    private readonly List<(string Key, object Value, bool IsEqual)> tests = [];

    /// <summary>Null when the text is no filter.</summary>
    public static RoomFilter? Parse(string text)
    {
        var filter = new RoomFilter();
        if (string.IsNullOrWhiteSpace(text))
            return filter;

        // Long filters are refused, since each is tested against every room.
        if (text.Length > MaxLength)
            return null;

        var position = 0;
        while (true)
        {
            var match = Test().Match(text, position);
            if (!match.Success)
                return null;

            var number = match.Groups["number"];
            filter.tests.Add((match.Groups["key"].Value, number.Success
                ? double.Parse(number.ValueSpan, CultureInfo.InvariantCulture)
                : match.Groups["text"].Value.Replace("''", "'", StringComparison.Ordinal), match.Groups["test"].Value == "="));
            position = match.Index + match.Length;
            if (!match.Groups["and"].Success)
                return position == text.Length ? filter : null;
        }
    }

    public bool Matches(IReadOnlyDictionary<string, object?> properties)
    {
        foreach (var (key, wanted, isEqual) in tests)
        {
            object? value = properties.GetValueOrDefault(key) switch
            {
                int number => (double)number,
                float number => (double)number,
                var other => other,
            };
            if (wanted.Equals(value) != isEqual)
                return false;
        }

        return true;
    }

    [GeneratedRegex(@"\G\s*(?<key>\w+)\s*(?<test>=|<>)\s*(?:(?<number>-?\d+(?:\.\d+)?)|'(?<text>(?:[^']|'')*)')\s*(?<and>and\b)?", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Test();
}
