namespace Sixfold.Shot;

/// <summary>Where what a view writes goes: the player's own data is none of the picture's business.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("sixfold-shot").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
