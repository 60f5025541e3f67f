namespace Sixfold.Engine;

/// <summary>Which files lie in the content folders, by path without ending and in any case. Read once.</summary>
internal sealed class ContentIndex
{
    private readonly Dictionary<string, List<ContentFile>> files = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<string> paths;

    public ContentIndex(IReadOnlyList<string> folders)
    {
        foreach (var folder in folders)
        {
            var root = Path.GetFullPath(folder);
            if (!Directory.Exists(root))
                continue;
            foreach (var full in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories))
            {
                var relative = Path.GetRelativePath(root, full).Replace('\\', '/');
                var ending = Path.GetExtension(relative);
                var path = relative[..^ending.Length];
                if (!files.TryGetValue(path, out var here))
                    files.Add(path, here = []);
                here.Add(new ContentFile(path, full, ending.ToLowerInvariant()));
            }
        }
        paths = [.. files.Keys.Order(StringComparer.Ordinal)];
    }

    /// <summary>The path as its file is named, so that one file has one name; of unknown ones only the slashes change.</summary>
    public string Normalise(string path)
    {
        path = path.Replace('\\', '/').Trim('/');
        return files.TryGetValue(path, out var here) ? here[0].Path : path;
    }

    public bool Has(string path) => files.ContainsKey(path);

    public ContentFile? Find(string path, params ReadOnlySpan<string> endings)
    {
        if (!files.TryGetValue(path, out var here))
            return null;
        foreach (var ending in endings)
            foreach (var file in here)
                if (file.Ending == ending)
                    return file;
        return null;
    }

    public List<string> PathsBelow(string folder) =>
        folder.Length == 0 ? paths : paths.FindAll(p => p.StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase));
}
