using System.Globalization;

namespace Sixfold.Catalogue;

/// <summary>One row of a table of text. A cell that doesn't fit is reported and read as its default.</summary>
internal sealed class TextRow(TextTable table, int line, string[] cells)
{
    /// <summary>Reads a cell, or a part of one; throws a <see cref="FormatException"/> when it can't.</summary>
    public static int Whole(string text) => int.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture);

    /// <inheritdoc cref="Whole"/>
    public static T Word<T>(string text) where T : struct, Enum =>
        Enum.GetNames<T>().Contains(text) ? Enum.Parse<T>(text) : throw new FormatException();

    public string Text(string column)
    {
        var index = table.IndexOf(column);
        return index < 0 || cells[index] == "-" ? "" : cells[index];
    }

    /// <summary>A text that the row can't go without.</summary>
    public string NeededText(string column)
    {
        var text = Text(column);
        if (text.Length == 0)
            Error(column, "must not be empty");
        return text;
    }

    /// <summary>Nothing in the catalogue is below 0.</summary>
    public int Int(string column, int empty = 0) => Read(column, empty, Whole, "a whole number of 0 or more");

    /// <inheritdoc cref="Int"/>
    public float Number(string column, float empty = 0) => Read(column, empty, Real, "a number of 0 or more");

    public bool Flag(string column) =>
        Read(column, false, text => text == "yes" ? true : text == "no" ? false : throw new FormatException(), "\"yes\" or \"no\"");

    public T Word<T>(string column, T empty) where T : struct, Enum => Read(column, empty, Word<T>, Words<T>());

    public T NeededWord<T>(string column) where T : struct, Enum =>
        NeededText(column).Length > 0 ? Word<T>(column, default) : default;

    /// <summary>Words that stand with commas between them.</summary>
    public T[] WordList<T>(string column) where T : struct, Enum =>
        Read(column, [], text => text.Split(',').Select(part => Word<T>(part.Trim())).ToArray(), Words<T>());

    /// <summary>Pairs "left:right" that stand with commas between them.</summary>
    /// <param name="example">One such pair.</param>
    public (TLeft Left, TRight Right)[] Pairs<TLeft, TRight>(string column, Func<string, TLeft> left, Func<string, TRight> right, string example)
    {
        return Read(column, [], text => text.Split(',').Select(Pair).ToArray(), $"a list of pairs like {example}");

        (TLeft, TRight) Pair(string text) =>
            text.Split(':', StringSplitOptions.TrimEntries) is [{ Length: > 0 } first, { Length: > 0 } second]
                ? (left(first), right(second))
                : throw new FormatException();
    }

    /// <summary>The record that another table calls by this name, or null for an empty cell.</summary>
    public Record? Reference(string column, IReadOnlyDictionary<string, Record> names) =>
        Read(column, null, text => names.TryGetValue(text, out var record) ? record : throw new FormatException(), "the name of an existing row");

    /// <summary>Null only after an error.</summary>
    public Record? NeededReference(string column, IReadOnlyDictionary<string, Record> names) =>
        NeededText(column).Length > 0 ? Reference(column, names) : null;

    /// <summary>The highest number that any row of the file has there.</summary>
    public int Highest(string column) => table.Rows.Max(row => int.TryParse(row.Text(column), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0);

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

    private static string Words<T>() where T : struct, Enum => "one of " + string.Join(", ", Enum.GetNames<T>());

    private static float Real(string text) =>
        float.Parse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture) is var number && float.IsFinite(number)
            ? number
            : throw new FormatException();
}
