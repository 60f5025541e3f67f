namespace Sixfold.Engine;

/// <summary>Files that are never half written: the new text is complete on disk before it takes the old one's place.</summary>
public static class SafeFile
{
    /// <summary>The copy that was good before the last write.</summary>
    public static string LastGood(string path) => path + ".last";

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var next = path + ".next";
        using (var stream = new FileStream(next, FileMode.Create, FileAccess.Write))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        if (File.Exists(path))
            File.Move(path, LastGood(path), overwrite: true);
        File.Move(next, path, overwrite: true);
    }

    public static void Delete(string path)
    {
        File.Delete(path);
        File.Delete(LastGood(path));
        File.Delete(path + ".next");
    }
}
