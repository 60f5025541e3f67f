using System.Text.RegularExpressions;

namespace Sixfold.Catalogue;

/// <summary>
/// A table of text: a line of column names, then a line per row. Cells stand two or more blanks apart, an empty one is
/// "-", and a line that begins with # is a comment.
/// </summary>
internal sealed partial class TextTable
{
    private readonly HashSet<string> usedColumns = [];

    public TextTable(string file, Problems problems)
    {
        File = file;
        Problems = problems;
        if (!System.IO.File.Exists(file))
        {
            problems.Add(file, "the table is missing");
            return;
        }

        var lines = System.IO.File.ReadAllLines(file);
        for (var i = 0; i < lines.Length; i++)
        {
            if (lines[i].Trim() is not { Length: > 0 } line || line[0] == '#')
                continue;

            var cells = Gap().Split(line);
            if (Columns.Length == 0)
                Columns = cells;
            else if (cells.Length == Columns.Length)
                Rows.Add(new TextRow(this, i + 1, cells));
            else
                problems.AddCause(file, i + 1, $"row \"{cells[0]}\" has {cells.Length} cells for {Columns.Length} columns");
        }
    }

    public string File { get; }

    public Problems Problems { get; }

    public string[] Columns { get; } = [];

    public List<TextRow> Rows { get; } = [];

    /// <summary>The column's place, or -1 when the table goes without it.</summary>
    public int IndexOf(string column)
    {
        usedColumns.Add(column);
        return Array.IndexOf(Columns, column);
    }

    /// <summary>Call once everything is read: a column that nobody asked for is misspelt.</summary>
    public void CheckColumns()
    {
        foreach (var column in Columns.Except(usedColumns))
            Problems.AddCause(File, $"there is no column \"{column}\"; known are {string.Join(", ", usedColumns)}");
    }

    [GeneratedRegex(@"\s{2,}|\t")]
    private static partial Regex Gap();
}
