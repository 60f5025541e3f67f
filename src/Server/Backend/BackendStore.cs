using Microsoft.Data.Sqlite;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>
/// The backend's database. Every change is one transaction that is on the disk before it counts, so a power cut or a full disk
/// costs at most the change that was being made, and its client is told.
/// </summary>
internal sealed class BackendStore : IDisposable
{
    private const int DiskFull = 13;
    private const int DiskError = 10;
    private const int Corrupt = 11;

    /// <summary>Milliseconds.</summary>
    private const long ReportInterval = 3_600_000;

    /// <summary>Stored with the data. Raise it with every change of the tables, and bring older ones up to it when they are opened.</summary>
    private const int Version = 6;

    private const string Schema = """
        CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, name TEXT, nameKey TEXT UNIQUE, avatar TEXT) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS logins (kind TEXT, hash BLOB, player TEXT, PRIMARY KEY (kind, hash)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS identities (
            provider TEXT, nameKey TEXT, name TEXT, id TEXT UNIQUE, salt BLOB, hash BLOB, player TEXT, PRIMARY KEY (provider, nameKey));
        CREATE INDEX IF NOT EXISTS identityOfPlayer ON identities (player);
        CREATE TABLE IF NOT EXISTS userData (player TEXT, key TEXT, value TEXT, isPublic INTEGER, PRIMARY KEY (player, key));
        CREATE TABLE IF NOT EXISTS statistics (name TEXT, player TEXT, value INTEGER, reached INTEGER, PRIMARY KEY (name, player)) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS ranking ON statistics (name, value DESC, reached);
        CREATE TABLE IF NOT EXISTS friends (player TEXT, friend TEXT, PRIMARY KEY (player, friend)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS pushes (
            id INTEGER PRIMARY KEY AUTOINCREMENT, player TEXT, sender TEXT, message TEXT, data TEXT, sent INTEGER);
        CREATE INDEX IF NOT EXISTS pushOfPlayer ON pushes (player, id);
        CREATE INDEX IF NOT EXISTS pushOfSender ON pushes (sender, id);
        CREATE INDEX IF NOT EXISTS statisticOfPlayer ON statistics (player);
        """;

    private readonly Lock gate = new();
    private readonly SqliteConnection connection;
    private readonly DriveInfo disk;
    private readonly Action<string> log;
    private readonly ThreadLocal<Action<long>?> payer = new();
    private long size;
    private long nextReport;

    public BackendStore(string path, Action<string> log)
    {
        this.log = log;
        PrivateFile.Hide(path);
        connection = Open(path);
        disk = new DriveInfo(Path.GetFullPath(path));
        try
        {
            var version = Number("PRAGMA user_version");
            if (version > Version)
                throw new NewerDataException($"{path} was written by a newer server.");

            Execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;");
            if (version < Version)
                BringUpToDate(version);

            // Check the whole file now, or a damaged page would only show when a player needs what was on it.
            if (Text("PRAGMA quick_check(1)") is not "ok" and var fault)
                throw new SqliteException(fault, Corrupt);

            size = Measure();
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    /// <summary>
    /// Called with the bytes by which a step of this thread has made the store grow, as part of that step. It throws when that is too much,
    /// which undoes the step.
    /// </summary>
    public Action<long>? Payer
    {
        get => payer.Value;
        set => payer.Value = value;
    }

    /// <summary>Bytes by which what is stored can still grow.</summary>
    public long Free
    {
        get
        {
            lock (gate)
            {
                return Math.Min(disk.AvailableFreeSpace, Long("SELECT (max_page_count - page_count) * page_size FROM pragma_max_page_count, pragma_page_count, pragma_page_size"))
                    + Long("SELECT freelist_count * page_size FROM pragma_freelist_count, pragma_page_size");
            }
        }
    }

    /// <summary>Changes or reads something as one step that happens whole or not at all.</summary>
    public T Do<T>(Func<BackendStore, T> step)
    {
        lock (gate)
        {
            try
            {
                using var transaction = connection.BeginTransaction(deferred: true);
                var result = step(this);
                var after = Measure();
                if (after > size)
                    Payer?.Invoke(after - size);

                transaction.Commit();
                size = after;
                return result;
            }
            catch (SqliteException exception) when (exception.SqliteErrorCode is DiskFull or DiskError)
            {
                ReportShortage($"What players do isn't kept: the disk of {connection.DataSource} is full or broken. ({exception.Message})");
                throw new BackendException(BackendErrorCode.StorageFull, "The server can't store anything now.");
            }
        }
    }

    /// <summary>Tells the operator, at most once an hour, that the disk is too full for what players do.</summary>
    public void ReportShortage(string message)
    {
        lock (gate)
        {
            if (Environment.TickCount64 < nextReport)
                return;

            nextReport = Environment.TickCount64 + ReportInterval;
        }

        log(message);
    }

    public void Do(Action<BackendStore> step) => Do(store =>
    {
        step(store);
        return true;
    });

    /// <returns>How many rows it changed.</returns>
    public int Execute(string sql, params ReadOnlySpan<object?> values)
    {
        using var command = Prepare(sql, values);
        return command.ExecuteNonQuery();
    }

    /// <param name="read">Turns one row into an item.</param>
    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using var command = Prepare(sql, values);
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));

        return rows;
    }

    public string? Text(string sql, params ReadOnlySpan<object?> values) => Single(sql, values) as string;

    public int Number(string sql, params ReadOnlySpan<object?> values) => (int)Long(sql, values);

    /// <summary>Lets the database grow by so many bytes at most.</summary>
    public void Limit(long room)
    {
        lock (gate)
            Execute($"PRAGMA max_page_count = {Long("SELECT page_count + $0 / page_size FROM pragma_page_count, pragma_page_size", room)}");
    }

    public void Dispose()
    {
        lock (gate)
            connection.Dispose();

        payer.Dispose();
    }

    private static SqliteConnection Open(string path)
    {
        var store = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        store.Open();
        try
        {
            Run(store, "PRAGMA user_version");
            if (SQLitePCL.raw.sqlite3_db_readonly(store.Handle, "main") != 0)
                throw new IOException($"{path} can only be read. Another program may hold it.");

            return store;
        }
        catch (SqliteException exception) when (exception.SqliteErrorCode is DiskFull or DiskError)
        {
            // Several programs share a database through a file beside it, for which a full disk has no room. For a single program it can lie
            // in memory instead.
            store.Dispose();
            store.Open();
            Run(store, "PRAGMA locking_mode = EXCLUSIVE");
            return store;
        }
        catch
        {
            // Windows would let nobody move the damaged file away.
            store.Dispose();
            throw;
        }

        static void Run(SqliteConnection store, string sql)
        {
            using var command = store.CreateCommand();
            command.CommandText = sql;
            command.ExecuteNonQuery();
        }
    }

    /// <summary>All steps happen in one transaction: changed tables with the old version number could never be opened again.</summary>
    private void BringUpToDate(int version)
    {
        using var transaction = connection.BeginTransaction();
        Execute(Schema);
        if (version is > 0 and < 4)
            JoinPushes();
        if (version is > 0 and < 6)
            RenewNameKeys();

        Execute($"PRAGMA user_version = {Version}");
        transaction.Commit();
    }

    /// <summary>Before version 6, some names that look the same were taken for different ones. Players who have such names keep them.</summary>
    private void RenewNameKeys()
    {
        foreach (var (id, name) in Query("SELECT id, name FROM players WHERE name IS NOT NULL", row => (row.GetString(0), row.GetString(1))))
            Execute("UPDATE OR IGNORE players SET nameKey = $1 WHERE id = $0", id, PlayerNames.KeyOf(name));
    }

    /// <summary>Before version 4, title and text of a waiting message were stored apart.</summary>
    private void JoinPushes()
    {
        Execute("UPDATE pushes SET body = json_object('title', title, 'body', body)");
        Execute("ALTER TABLE pushes DROP COLUMN title");
        Execute("ALTER TABLE pushes RENAME COLUMN body TO message");
    }

    /// <summary>Bytes in use.</summary>
    private long Measure() => Long("SELECT (page_count - freelist_count) * page_size FROM pragma_page_count, pragma_freelist_count, pragma_page_size");

    private long Long(string sql, params ReadOnlySpan<object?> values) => Single(sql, values) as long? ?? 0;

    private object? Single(string sql, ReadOnlySpan<object?> values)
    {
        using var command = Prepare(sql, values);
        return command.ExecuteScalar();
    }

    /// <summary>Values stand for $0, $1 and so on; they never become part of the statement.</summary>
    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        var command = connection.CreateCommand();
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i}", values[i] ?? DBNull.Value);

        return command;
    }
}
