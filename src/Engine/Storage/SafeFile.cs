namespace Sixfold.Engine;

/// <summary>Files that are never half written: the new text is complete on disk before it takes the old one's place.</summary>
public static class SafeFile
{
    private static readonly Lock Gate = new();

    /// <summary>The copy that was good before the last write.</summary>
    public static string LastGood(string path) => path + ".last";

    /// <param name="path">Its folder is made when missing.</param>
    /// <param name="bytes">The whole file.</param>
    /// <param name="isPrivate">Only the file's user may read it.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // A name of its own, so that a second program or thread never writes into this one's half.
        var next = $"{path}.{Guid.NewGuid():N}.next";
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (var stream = new FileStream(next, options))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
            }
            lock (Gate)
                Insist(() => Replace(path, next));
        }
        finally
        {
            File.Delete(next);
        }
    }

    /// <summary>There is a whole file at the path at every moment.</summary>
    private static void Replace(string path, string next)
    {
        if (File.Exists(path))
        {
            try
            {
                File.Replace(next, path, LastGood(path));
                return;
            }
            catch (IOException) when (File.Exists(next))
            {
                // Another program is at the same file; the new text matters more than the older copy.
            }
        }
        File.Move(next, path, overwrite: true);
    }

    /// <inheritdoc cref="HeldFile.Insist"/>
    public static void Insist(Action step) => HeldFile.Insist(step);

    /// <summary>The whole file, as soon as no other program holds it.</summary>
    public static byte[] Read(string path)
    {
        byte[] bytes = [];
        Insist(() => bytes = File.ReadAllBytes(path));
        return bytes;
    }

    /// <summary>Takes the place of whatever is there, as soon as no other program holds either file.</summary>
    public static void Move(string path, string to) => Insist(() => File.Move(path, to, overwrite: true));

    /// <summary>Takes a damaged file out of the way, so that the next write doesn't put it in the good copy's place.</summary>
    public static void SetAside(string path)
    {
        try
        {
            Move(path, path + ".damaged");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The damaged file {path} can't be moved: {error.Message}");
        }
    }

    /// <summary>With all that lies beside it, as soon as no other program holds any of that.</summary>
    public static void Delete(string path) => Insist(() =>
    {
        File.Delete(path);
        File.Delete(LastGood(path));
        var full = Path.GetFullPath(path);
        if (Directory.Exists(Path.GetDirectoryName(full)))
            foreach (var half in Directory.GetFiles(Path.GetDirectoryName(full)!, Path.GetFileName(full) + ".*.next"))
                File.Delete(half);
    });
}
