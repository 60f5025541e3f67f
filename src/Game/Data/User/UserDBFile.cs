using Microsoft.Data.Sqlite;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// The file behind the player's database. One that is damaged, cut or another device's gives way to its last good copy,
/// and is kept aside.
/// </summary>
internal static class UserDBFile
{
    private const int GeneralError = 1;
    private const int Corrupt = 11;
    private const int NotADatabase = 26;

    private const string NoProfile = "it holds no profile";

    /// <param name="load">Reads the opened file; throws when it isn't sound.</param>
    /// <param name="wasDamaged">The good copy or an empty profile took the file's place.</param>
    /// <returns>False when nothing can be opened or written there. What there is stays as it is then.</returns>
    public static bool Open(string path, Action<SqliteConnection> load, out bool wasDamaged)
    {
        wasDamaged = false;
        try
        {
            if (!Exists(path) && File.Exists(SafeFile.LastGood(path)))
            {
                wasDamaged = true;
                UseGoodCopy(path, "it is missing");
            }
            if (Read(path, load) is not { } reason)
                return true;

            // Only a first start that was cut off leaves no profile and no copy. Nothing was lost then.
            wasDamaged = reason != NoProfile || File.Exists(SafeFile.LastGood(path));
            SafeFile.Move(path, path + ".damaged");
            DeleteLogs(path);
            if (File.Exists(SafeFile.LastGood(path)))
            {
                UseGoodCopy(path, reason);
                if (Read(path, load) is not { } next)
                    return true;

                reason = next;
                DeleteLogs(path);
                SafeFile.Delete(path);
            }

            Log.Error($"The player's database can't be used ({reason}), and there is no good copy. It begins anew; the profile comes from the backend.");
            return Read(path, load) is null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SqliteException)
        {
            Log.Exception(error, "opening the player's database");
            return false;
        }
    }

    /// <summary>Call it while all is well with the tables.</summary>
    public static void KeepGoodCopy(SqliteConnection database, string path)
    {
        var next = SafeFile.LastGood(path) + ".next";
        try
        {
            File.Delete(next);
            using var command = database.CreateCommand();
            command.CommandText = "VACUUM INTO $file";
            command.Parameters.AddWithValue("$file", next);
            command.ExecuteNonQuery();
            SafeFile.Move(next, SafeFile.LastGood(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SqliteException)
        {
            Log.Exception(error, "copying the player's database");
        }
    }

    public static void Delete(string path)
    {
        // Delete the copy first: if the program is stopped in between, it must not replace the deleted file.
        SafeFile.Delete(SafeFile.LastGood(path));
        DeleteLogs(path);
        SafeFile.Delete(path);
    }

    private static bool Exists(string path) => new FileInfo(path) is { Exists: true, Length: > 0 };

    /// <summary>Null when all is well, otherwise what is wrong with the file.</summary>
    private static string? Read(string path, Action<SqliteConnection> load)
    {
        var isNew = !Exists(path);
        // Without pooling the file is free again once the connection is closed.
        var database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            SafeFile.Insist(() => OpenToWrite(database));
            // A write survives the end of the program at once, and never waits for the disk.
            Ask(database, "PRAGMA journal_mode = WAL");
            Ask(database, "PRAGMA synchronous = NORMAL");
            if (!isNew && FindFault(database) is { } fault)
            {
                database.Dispose();
                return fault;
            }

            load(database);
            return null;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is GeneralError or Corrupt or NotADatabase)
        {
            database.Dispose();
            return error.Message;
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    private static void OpenToWrite(SqliteConnection database)
    {
        database.Open();
        if (SQLitePCL.raw.sqlite3_db_readonly(database.Handle, "main") == 0)
            return;
        // It opens a file that refuses writes all the same, and nothing of what the player does would be kept.
        database.Close();
        throw new UnauthorizedAccessException("The file can only be read.");
    }

    private static string? FindFault(SqliteConnection database)
    {
        var check = Ask(database, "PRAGMA quick_check(1)");
        if (check != "ok")
            return check;
        if (Ask(database, "SELECT name FROM sqlite_master WHERE name = 'User'") is null || Ask(database, $"SELECT id FROM User WHERE id = {UserTable.PlayerRecordId}") is null)
            return NoProfile;
        return Ask(database, "SELECT value FROM UserDevice WHERE field = 'deviceId'") == UserDeviceTable.Fingerprint ? null : "it belongs to another device";
    }

    private static string? Ask(SqliteConnection database, string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar()?.ToString();
    }

    private static void UseGoodCopy(string path, string reason)
    {
        Log.Error($"The player's database can't be used ({reason}); its last good copy takes its place.");
        SafeFile.Insist(() => File.Copy(SafeFile.LastGood(path), path, overwrite: true));
    }

    private static void DeleteLogs(string path)
    {
        SafeFile.Delete(path + "-wal");
        SafeFile.Delete(path + "-shm");
    }
}
