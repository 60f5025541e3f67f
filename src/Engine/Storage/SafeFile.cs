namespace Sixfold.Engine;

/// <summary>Files that are never half written: the new text is complete on disk before it takes the old one's place.</summary>
public static class SafeFile
{
    /// <summary>The copy that was good before the last write.</summary>
    public static string LastGood(string path) => path + ".last";

    /// <param name="path">Its folder is made when missing.</param>
    /// <param name="bytes">The whole file.</param>
    /// <param name="isPrivate">Only the file's user may read it.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var next = path + ".next";
        File.Delete(next);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(next, options))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        if (File.Exists(path))
            File.Move(path, LastGood(path), overwrite: true);
        File.Move(next, path, overwrite: true);
    }

    /// <summary>Takes a damaged file out of the way, so that the next write doesn't put it in the good copy's place.</summary>
    public static void SetAside(string path)
    {
        try
        {
            File.Move(path, path + ".damaged", overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The damaged file {path} can't be moved: {error.Message}");
        }
    }

    public static void Delete(string path)
    {
        File.Delete(path);
        File.Delete(LastGood(path));
        File.Delete(path + ".next");
    }
}
