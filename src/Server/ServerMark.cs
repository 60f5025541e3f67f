namespace Sixfold.Server;

/// <summary>
/// Tells the games and servers on this machine that the server on a port is one inside a game, which ends with it. A file that its holder
/// locks, so the mark goes with him, however he ends.
/// </summary>
internal sealed class ServerMark(int port) : IDisposable
{
    private readonly string path = Path.Combine(Path.GetTempPath(), $"sixfold-{port}");
    private FileStream? claim;

    /// <summary>Another program holds it.</summary>
    public bool IsSet
    {
        get
        {
            using var trial = Claim();
            return trial is null;
        }
    }

    public void Set() => claim = Claim();

    public void Dispose() => claim?.Dispose();

    private FileStream? Claim()
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
