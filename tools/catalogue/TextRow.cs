using System.Globalization;

namespace Sixfold.Catalogue;

/// <summary>One row of a table of text. A cell that doesn't fit is reported and read as its default.</summary>
internal sealed class TextRow(TextTable table, int line, string[] cells)
{
    public string Text(string column)
    {
        var index = table.IndexOf(column);
        return index < 0 || cells[index] == "-" ? "" : cells[index];
    }

    public int Int(string column, int empty = 0) =>
        Read(column, empty, text => int.Parse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture), "a whole number");

    public float Number(string column, float empty = 0) =>
        Read(column, empty, text => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture), "a number");

    public bool Flag(string column) =>
        Read(column, false, text => text == "yes" ? true : text == "no" ? false : throw new FormatException(), "\"yes\" or \"no\"");

    public T Word<T>(string column, T empty = default) where T : struct, Enum => Read(column, empty, Word<T>, Words<T>());

    /// <summary>Words that stand with commas between them.</summary>
    public T[] WordList<T>(string column) where T : struct, Enum =>
        Read(column, [], text => text.Split(',').Select(part => Word<T>(part.Trim())).ToArray(), Words<T>());

    /// <summary>Pairs "left:right" that stand with commas between them.</summary>
    public (string Left, string Right)[] Pairs(string column) =>
        Read(column, [], text => text.Split(',').Select(Pair).ToArray(), "a list of pairs a:b");

    /// <summary>The record that another table calls by this name, or null for an empty cell.</summary>
    public Record? Reference(string column, IReadOnlyDictionary<string, Record> names) =>
        Read(column, null, text => names.TryGetValue(text, out var record) ? record : throw new FormatException(), "the name of an existing row");

    public void Error(string column, string text) =>
        table.Problems.Add(table.File, line, $"row \"{Title}\", column \"{column}\": {text}");

    // The first cell with a letter in it is what people call the row.
    private string Title => cells.FirstOrDefault(cell => cell.Any(char.IsLetter)) ?? cells[0];

    private T Read<T>(string column, T empty, Func<string, T> read, string expected)
    {
        var text = Text(column);
        if (text.Length == 0)
            return empty;

        try
        {
            return read(text);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Error(column, $"\"{text}\" is not {expected}");
            return empty;
        }
    }

    private static T Word<T>(string text) where T : struct, Enum =>
        Enum.GetNames<T>().Contains(text) ? Enum.Parse<T>(text) : throw new FormatException();

    private static string Words<T>() where T : struct, Enum => "one of " + string.Join(", ", Enum.GetNames<T>());

    private static (string, string) Pair(string text)
    {
        var colon = text.IndexOf(':');
        return colon > 0 ? (text[..colon].Trim(), text[(colon + 1)..].Trim()) : throw new FormatException();
    }
}
