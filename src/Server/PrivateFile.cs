namespace Sixfold.Server;

/// <summary>Writes files that only the server's own user can read.</summary>
internal static class PrivateFile
{
    private const UnixFileMode OwnersOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>How long another program, such as a virus scanner, may hold a file, in tries that each wait twice as long.</summary>
    private const int Tries = 6;

    private static readonly TimeSpan FirstWait = TimeSpan.FromMilliseconds(10);

    /// <summary>Writes a copy first and then renames it, so that a full disk leaves no half-written file.</summary>
    public static void Write(string path, byte[] content)
    {
        var draft = path + ".new";
        using (var file = new FileStream(draft, With(FileMode.Create)))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        Insist(() => File.Move(draft, path, overwrite: true));
    }

    /// <summary>
    /// Makes a database readable by the server's own user only, and with it the files that appear beside it. Creates an empty one if there
    /// is none.
    /// </summary>
    public static void Hide(string path)
    {
        Insist(() => new FileStream(path, With(FileMode.OpenOrCreate)).Dispose());

        if (OperatingSystem.IsWindows())
            return;

        foreach (var file in new[] { path, path + "-wal", path + "-shm" }.Where(File.Exists))
            File.SetUnixFileMode(file, OwnersOnly);
    }

    private static void Insist(Action step)
    {
        for (var trial = 1; ; trial++)
        {
            try
            {
                step();
                return;
            }
            catch (Exception exception) when (trial < Tries && exception is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(FirstWait * (1 << (trial - 1)));
            }
        }
    }

    private static FileStreamOptions With(FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = FileShare.ReadWrite };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnersOnly;

        return options;
    }
}
