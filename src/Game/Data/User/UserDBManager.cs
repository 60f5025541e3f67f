using System.Collections;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The owner of the player's own database.</summary>
public static class UserDBManager
{
    public static SqliteConnection? database;

    /// <summary>Every table built on this database, in build order.</summary>
    public static List<WriteableDBTable> initedTables = [];

    /// <summary>A protected value was not believed when it was loaded.</summary>
    public static bool wasCheated;

    /// <summary>The tables are loaded; the catalogue may link to them.</summary>
    public static bool readyForLink;

    /// <summary>While the login decides which copy of the profile holds, writes don't ask for an upload.</summary>
    public static bool checkingUserProfileOnServer;

    public static bool NeedSaveToServer;

    /// <summary>Has no tables to load yet.</summary>
    public static IEnumerator Init(Component? initScript, bool fromAdmin)
    {
        readyForLink = true;
        yield break;
    }

    /// <summary>Writes the changes that wait for a quiet moment.</summary>
    public static void Flush() => WriteableDBRecord.Flush();

    /// <summary>Closes the database. Doing it twice is harmless.</summary>
    public static void Shutdown()
    {
        database?.Dispose();
        database = null;
        readyForLink = checkingUserProfileOnServer = NeedSaveToServer = wasCheated = false;
    }
}
