/*
 * Looks up the files that the tables asked for and lists those not found, grouped by their first
 * folder.
 */
using System.Text;

namespace Sixfold.Catalogue;

/// <summary>Pictures, models and sounds that rows name and that don't exist yet; the game shows a stand-in meanwhile.</summary>
internal static class MissingFiles
{
    public static string Write(Tables tables, string content)
    {
        var missing = tables.NeededFiles.Where(file => !Exists(content, file)).ToList();
        var text = new StringBuilder();
        text.AppendLine($"{missing.Count} of {tables.NeededFiles.Count} files that the catalogue names don't exist yet{(missing.Count > 0 ? ":" : ".")}");
        // "Textures/Cases/Box" is listed as "Cases/Box" behind "Textures/".
        foreach (var folder in missing.GroupBy(file => file.Split('/')[0]))
            text.AppendLine($"  {folder.Key}/ {string.Join(' ', folder.Select(file => file[(folder.Key.Length + 1)..]))}");
        return text.ToString();
    }

    private static bool Exists(string content, string path)
    {
        // Needed paths have no extension, so a file with any extension counts. A missing folder
        // must be ruled out first, because EnumerateFiles throws on it.
        var folder = Path.Combine(content, Path.GetDirectoryName(path)!);
        return Directory.Exists(folder) && Directory.EnumerateFiles(folder, Path.GetFileName(path) + ".*").Any();
    }
}
