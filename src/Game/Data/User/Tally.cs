using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>Several counts in one field of the profile: "one=3;other=1;".</summary>
internal static class Tally
{
    public static Dictionary<string, int> Read(string? text) => (text ?? "")
        .Split(';')
        .Select(static entry => entry.Split('='))
        .Where(static parts => parts.Length == 2)
        .DistinctBy(static parts => parts[0])
        .ToDictionary(static parts => parts[0], static parts => int.TryParse(parts[1], CultureInfo.InvariantCulture, out var count) ? count : 0);

    public static int Count(string? text, string name) => Read(text).GetValueOrDefault(name);

    /// <summary>How much the other text counts that this one doesn't.</summary>
    public static long Missing(string? text, string? other)
    {
        var counts = Read(text);
        return Read(other).Sum(entry => Math.Max(0L, (long)entry.Value - counts.GetValueOrDefault(entry.Key)));
    }

    /// <returns>The text with one more of these.</returns>
    public static string Add(string? text, string name)
    {
        var counts = Read(text);
        counts[name] = counts.GetValueOrDefault(name) + 1;
        return string.Concat(counts.Select(static entry => string.Create(CultureInfo.InvariantCulture, $"{entry.Key}={entry.Value};")));
    }
}
