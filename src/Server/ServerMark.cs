using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>
/// Tells other games and servers on this machine that the server on a port belongs to a running game and ends with it. The mark is a file
/// that the game keeps locked, so it ends with the game even after a crash. Other users of the machine see it, and lock it in their turn.
/// </summary>
internal sealed class ServerMark(int port) : IDisposable
{
    private const UnixFileMode ForAll = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead;

    /// <summary>The folder for temporary files is each user's own on many machines.</summary>
    private static readonly string Folder = OperatingSystem.IsWindows() ? Environment.GetFolderPath(Environment.SpecialFolder.CommonApplicationData) : "/tmp";

    private readonly string path = Path.Combine(Folder, $"sixfold-{port}");
    private FileStream? claim;
    private FileStream? version;

    /// <summary>A game has the server.</summary>
    public bool IsSet => IsLocked(path);

    /// <summary>A game has the server that is older or newer than this program, so they can't play together.</summary>
    public bool IsOfOtherVersion => IsSet && !IsLocked(VersionPath);

    private string VersionPath => $"{path}-{Hello.Protocol}";

    public void Set() => (version, claim) = (Lock(VersionPath), Lock(path));

    public void Dispose()
    {
        claim?.Dispose();
        version?.Dispose();
    }

    private static FileStream? Lock(string path)
    {
        try
        {
            if (!File.Exists(path))
            {
                new FileStream(path, FileMode.CreateNew).Dispose();
                if (!OperatingSystem.IsWindows())
                    File.SetUnixFileMode(path, ForAll);
            }

            // The file of another user can be read, which is enough to lock it.
            return new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static bool IsLocked(string path)
    {
        try
        {
            new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read).Dispose();
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A file that is missing, or closed to this user, has an exception of its own.
            return error.GetType() == typeof(IOException);
        }
    }
}
