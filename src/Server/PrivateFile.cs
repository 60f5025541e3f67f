namespace Sixfold.Server;

/// <summary>Files that nobody but the server's own user can read.</summary>
internal static class PrivateFile
{
    private const UnixFileMode OwnersOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>A full disk leaves none half written.</summary>
    public static void Write(string path, byte[] content)
    {
        var draft = path + ".new";
        using (var file = new FileStream(draft, With(FileMode.Create)))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        File.Move(draft, path, overwrite: true);
    }

    /// <summary>Closes a database to others, and with it the files that lie beside it. Makes an empty one when there is none.</summary>
    public static void Hide(string path)
    {
        using (new FileStream(path, With(FileMode.OpenOrCreate)))
        {
        }

        if (OperatingSystem.IsWindows())
            return;

        foreach (var file in new[] { path, path + "-wal", path + "-shm" }.Where(File.Exists))
            File.SetUnixFileMode(file, OwnersOnly);
    }

    private static FileStreamOptions With(FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = FileShare.ReadWrite };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnersOnly;

        return options;
    }
}
