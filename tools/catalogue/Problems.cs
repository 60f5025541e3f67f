namespace Sixfold.Catalogue;

/// <summary>What is wrong with the tables, in the form that the build shows with file and line.</summary>
internal sealed class Problems
{
    private readonly SortedSet<string> texts = new(StringComparer.Ordinal);
    private readonly SortedSet<string> causes = new(StringComparer.Ordinal);

    public int Count => texts.Count + causes.Count;

    public void Add(string file, int line, string text) => texts.Add($"{file}({line}): error : {text}");

    public void Add(string file, string text) => texts.Add($"{file}: error : {text}");

    /// <summary>What makes other rows look wrong: told alone.</summary>
    public void AddCause(string file, string text) => causes.Add($"{file}: error : {text}");

    /// <inheritdoc cref="AddCause(string, string)"/>
    public void AddCause(string file, int line, string text) => causes.Add($"{file}({line}): error : {text}");

    public void Print(TextWriter errors)
    {
        foreach (var text in causes.Count > 0 ? causes : texts)
            errors.WriteLine(text);
    }
}
