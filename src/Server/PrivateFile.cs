namespace Sixfold.Server;

/// <summary>Writes files that only the server's own user can read.</summary>
internal static class PrivateFile
{
    private const UnixFileMode OwnersOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Writes a copy first and then renames it, so that a full disk leaves no half-written file.</summary>
    public static void Write(string path, byte[] content)
    {
        var draft = path + ".new";
        using (var file = new FileStream(draft, With(FileMode.Create)))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        HeldFile.Insist(() => File.Move(draft, path, overwrite: true));
    }

    /// <summary>
    /// Makes a database readable by the server's own user only, and with it the files that appear beside it. Creates an empty one if there
    /// is none.
    /// </summary>
    public static void Hide(string path)
    {
        HeldFile.Insist(() => new FileStream(path, With(FileMode.OpenOrCreate)).Dispose());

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
