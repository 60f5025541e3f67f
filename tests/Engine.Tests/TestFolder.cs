namespace Sixfold.Engine.Tests;

/// <summary>A folder with files that the test writes. It ends with the test.</summary>
public sealed class TestFolder : IDisposable
{
    public TestFolder(params IEnumerable<(string Path, string Text)> files)
    {
        foreach (var (path, text) in files)
        {
            var full = Path.Combine(Root, path);
            Directory.CreateDirectory(Path.GetDirectoryName(full)!);
            File.WriteAllText(full, text);
        }
    }

    public string Root { get; } = Directory.CreateTempSubdirectory("sixfold").FullName;

    public void Dispose() => Directory.Delete(Root, recursive: true);
}
