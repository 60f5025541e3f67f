namespace Sixfold.Engine;

/// <summary>Finds the folders named "content" that belong to this program.</summary>
public static class ContentFolder
{
    /// <summary>
    /// A published program has all beside it and reads nothing else. While developing, only what the build made lies there; what people
    /// author lies in the repository, found above it.
    /// </summary>
    public static IReadOnlyList<string> FindAll()
    {
        var own = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(Path.Combine(own, "Scenes")))
            return [own];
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
