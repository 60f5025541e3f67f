using Microsoft.Data.Sqlite;

namespace Sixfold.Game.Data;

/// <summary>
/// All or nothing: what the action writes is kept together, or undone when it throws. Calls may be nested, so a
/// whole import can hold the saves of its records.
/// </summary>
public static class DBTransaction
{
    public static void Run(SqliteConnection database, Action write) => Run(database, () =>
    {
        write();
        return true;
    });

    /// <param name="write">False undoes what it wrote.</param>
    /// <returns>What the action returned.</returns>
    public static bool Run(SqliteConnection database, Func<bool> write)
    {
        Execute(database, "SAVEPOINT step");
        try
        {
            if (write())
            {
                Execute(database, "RELEASE step");
                return true;
            }
        }
        catch
        {
            Undo(database);
            throw;
        }

        Undo(database);
        return false;
    }

    private static void Undo(SqliteConnection database)
    {
        try
        {
            Execute(database, "ROLLBACK TO step; RELEASE step");
        }
        catch (SqliteException)
        {
            // After a write that the disk refused, SQLite may have undone all of it already.
        }
    }

    private static void Execute(SqliteConnection database, string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
