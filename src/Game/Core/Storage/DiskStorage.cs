namespace Sixfold.Game.Core;

/// <summary>Files in the player's data folder, and nowhere else. Only for whoever builds on the game, which itself uses <c>SafeFile</c>.</summary>
public static class DiskStorage
{
    public static string AbsolutePath => DataFolders.Persistent + "/";

    public static bool Exists(string relativePath) => File.Exists(PathOf(relativePath));

    public static void Remove(string relativePath) => File.Delete(PathOf(relativePath));

    public static void Write(string relativePath, byte[] bytes) => File.WriteAllBytes(PathOf(relativePath), bytes);

    /// <summary>Null when there is no such file.</summary>
    public static byte[]? Read(string relativePath) => Exists(relativePath) ? File.ReadAllBytes(PathOf(relativePath)) : null;

    public static void WriteText(string relativePath, string text) => File.WriteAllText(PathOf(relativePath), text);

    /// <summary>Empty when there is no such file.</summary>
    public static string ReadText(string relativePath) => Exists(relativePath) ? File.ReadAllText(PathOf(relativePath)) : "";

    private static string PathOf(string relativePath)
    {
        var folder = Path.GetFullPath(AbsolutePath);
        var path = Path.GetFullPath(relativePath, folder);
        return path.StartsWith(folder, StringComparison.Ordinal) ? path : throw new ArgumentException($"\"{relativePath}\" leads out of the data folder.", nameof(relativePath));
    }
}
