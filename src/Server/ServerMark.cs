namespace Sixfold.Server;

/// <summary>
/// Tells other games and servers on this machine that the server on a port belongs to a running game and ends with it. The mark is a file
/// that the game keeps locked, so it ends with the game even after a crash.
/// </summary>
internal sealed class ServerMark(int port) : IDisposable
{
    private readonly string path = Path.Combine(Path.GetTempPath(), $"sixfold-{port}");
    private FileStream? claim;

    /// <summary>Another program has set the mark.</summary>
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
