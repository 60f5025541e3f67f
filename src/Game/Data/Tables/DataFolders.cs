using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Where the databases lie. Each data folder is a player of its own.</summary>
public static class DataFolders
{
    // A world that keeps nothing still needs a place for open databases.
    private static readonly Lazy<string> Passing = new(() => Directory.CreateTempSubdirectory("sixfold").FullName);

    /// <summary>Kept until the player deletes it.</summary>
    public static string Persistent => Make((World.HasCurrent ? World.Current.Options.DataFolder : null) ?? Passing.Value);

    /// <summary>Made anew when it gets lost.</summary>
    public static string Cache => Make(Path.Combine(Persistent, "Cache"));

    private static string Make(string folder) => Directory.CreateDirectory(folder).FullName;
}
