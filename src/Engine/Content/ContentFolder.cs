namespace Sixfold.Engine;

/// <summary>Finds the folders named "content" that belong to this program.</summary>
public static class ContentFolder
{
    /// <summary>
    /// What the build made lies beside the program; what people author lies in the repository, found above it while
    /// developing.
    /// </summary>
    public static IReadOnlyList<string> FindAll()
    {
        var found = new List<string>();
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            var folder = Path.Combine(at.FullName, "content");
            if (Directory.Exists(folder))
                found.Add(folder);
            if (File.Exists(Path.Combine(at.FullName, "Sixfold.slnx")))
                break;
        }
        return found;
    }
}
