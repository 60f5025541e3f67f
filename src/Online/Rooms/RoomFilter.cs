using System.Globalization;
using System.Text.RegularExpressions;

namespace Sixfold.Online.Rooms;

/// <summary>Tests for "=", "&lt;&gt;" or "in" joined by "and", compared as values: numbers by their amount, texts letter by letter.</summary>
internal sealed partial class RoomFilter
{
    private const int MaxLength = 1000;

    /// <summary>A number, or a text with doubled quotes.</summary>
    private const string Value = @"-?\d+(?:\.\d+)?|'(?:[^']|'')*'";

    private readonly List<(string Key, object[] Values, bool IsEqual)> tests = [];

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

            filter.tests.Add((match.Groups["key"].Value, [.. match.Groups["value"].Captures.Select(static value => Read(value.Value))], match.Groups["test"].Value != "<>"));
            position = match.Index + match.Length;
            if (!match.Groups["and"].Success)
                return position == text.Length ? filter : null;
        }
    }

    public bool Matches(IReadOnlyDictionary<string, object?> properties)
    {
        foreach (var (key, values, isEqual) in tests)
        {
            object? value = properties.GetValueOrDefault(key) switch
            {
                int number => (double)number,
                float number => (double)number,
                var other => other,
            };
            if (values.Contains(value) != isEqual)
                return false;
        }

        return true;
    }

    private static object Read(string value) =>
        value[0] == '\'' ? value[1..^1].Replace("''", "'", StringComparison.Ordinal) : double.Parse(value, CultureInfo.InvariantCulture);

    [GeneratedRegex(
        $@"\G\s*(?<key>\w+)\s*(?:(?<test>=|<>)\s*(?<value>{Value})|in\s*\(\s*(?<value>{Value})(?:\s*,\s*(?<value>{Value}))*\s*\))\s*(?<and>and\b)?",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Test();
}
