using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// Tells whether the player's database is the one that was written last in its folder. Each start leaves a new seal beside it, which the
/// database notes. An older copy in its place knows another seal, and a copy of the whole folder has one that was made at another time.
/// </summary>
internal static class UserDBSeal
{
    /// <summary>
    /// Systems that don't keep a file's time of birth tell the older of its last write and the last change of its entry. Backups bring back the
    /// first, but nobody the second, so that one has to be the older.
    /// </summary>
    private static readonly DateTime Ahead = new(2100, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private static string FilePath => Path.Combine(UserDBManager.Folder, "user.seal");

    /// <summary>Blank when there is none.</summary>
    public static string Read()
    {
        try
        {
            return File.Exists(FilePath) ? $"{File.ReadAllText(FilePath)} {File.GetCreationTimeUtc(FilePath).Ticks}" : "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error, "reading the seal of the player's database");
            return "";
        }
    }

    /// <returns>The new seal, as <see cref="Read"/> gives it from here on.</returns>
    public static string Renew()
    {
        try
        {
            File.Delete(FilePath);
            File.WriteAllText(FilePath, $"{Guid.NewGuid():N}");
            // Windows gives a new file the birth of the one that had its name a moment ago.
            File.SetCreationTimeUtc(FilePath, DateTime.UtcNow);
            File.SetLastWriteTimeUtc(FilePath, Ahead);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error, "sealing the player's database");
        }

        return Read();
    }
}
