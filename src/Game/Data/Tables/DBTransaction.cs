using Microsoft.Data.Sqlite;

namespace Sixfold.Game.Data;

/// <summary>
/// All or nothing: what the action writes is kept together, or undone when it throws. Calls may be nested, so a
/// whole import can hold the saves of its records.
/// </summary>
public static class DBTransaction
{
    public static void Run(SqliteConnection database, Action write)
    {
        Execute(database, "SAVEPOINT step");
        try
        {
            write();
        }
        catch
        {
            Execute(database, "ROLLBACK TO step; RELEASE step");
            throw;
        }

        Execute(database, "RELEASE step");
    }

    private static void Execute(SqliteConnection database, string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
