using System.Globalization;

namespace Sixfold.Catalogue;

/// <summary>A record as the game reads it: stored names and their texts, and the row of text it came from.</summary>
internal sealed class Record(int id, TextRow source)
{
    private readonly Dictionary<string, string> values = new() { ["id"] = id.ToString(CultureInfo.InvariantCulture) };
    private readonly HashSet<string> protectedNames = [];

    public int Id => id;

    public TextRow Source => source;

    public IEnumerable<KeyValuePair<string, string>> Values => values;

    public string this[string name] => values[name];

    public int Int(string name) => int.Parse(values[name], CultureInfo.InvariantCulture);

    public float Number(string name) => float.Parse(values[name], CultureInfo.InvariantCulture);

    public bool Flag(string name) => values[name] == "True";

    public bool IsProtected(string name) => protectedNames.Contains(name);

    public Record Set(string name, object value)
    {
        values[name] = value switch
        {
            Enum word => Convert.ToInt32(word, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture),
            float number => number.ToString("G7", CultureInfo.InvariantCulture),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
        };
        return this;
    }

    /// <summary>A value that the game believes only with a hash row beside it.</summary>
    public Record SetProtected(string name, object value)
    {
        protectedNames.Add(name);
        return Set(name, value);
    }
}
