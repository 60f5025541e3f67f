using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Where the databases lie. Each data folder holds a player of its own.</summary>
public static class DataFolders
{
    /// <summary>Kept until the player deletes it.</summary>
    public static string Persistent => Make(World.Current.Options.DataFolder ?? World.Current.Module<PassingFolder>().Path);

    /// <summary>Made anew when it gets lost.</summary>
    public static string Cache => Make(Path.Combine(Persistent, "Cache"));

    private static string Make(string folder) => Directory.CreateDirectory(folder).FullName;

    /// <summary>A world that keeps nothing still needs a place for open databases.</summary>
    private sealed class PassingFolder : WorldModule
    {
        public string Path { get; } = Directory.CreateTempSubdirectory("sixfold").FullName;

        // Last of all modules, when the others have closed their files.
        public override int Order => int.MinValue;

        protected override void OnShutdown() => Directory.Delete(Path, recursive: true);
    }
}
