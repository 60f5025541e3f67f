using Microsoft.Data.Sqlite;

namespace Sixfold.Game.Data;

/// <summary>The rows of one table in SQLite. Its statements are prepared once and take every value as a parameter.</summary>
/// <param name="table">A name of the program's own: it becomes part of the statements.</param>
internal sealed class DBRowStore(SqliteConnection database, string table)
{
    private SqliteCommand? update;
    private SqliteCommand? insert;

    public void CreateTable() =>
        Execute($"CREATE TABLE IF NOT EXISTS {table} (id INTEGER, field TEXT, value TEXT, PRIMARY KEY (id, field))");

    /// <summary>All rows, those of one record together and the records by ascending id.</summary>
    public List<DBRow> ReadAll()
    {
        // A foreign file may hold anything; what has no id of ours belongs to no record. The plus keeps SQLite from
        // going through the index, which is slower when all rows are wanted.
        using var command = database.CreateCommand();
        command.CommandText = $"SELECT id, field, COALESCE(value, '') FROM {table} WHERE +id BETWEEN 0 AND {int.MaxValue} AND field IS NOT NULL";
        using var reader = command.ExecuteReader();

        var rows = new List<DBRow>();
        var isSorted = true;
        while (reader.Read())
        {
            var row = new DBRow(reader.GetInt32(0), reader.GetString(1), reader.GetString(2));
            isSorted &= rows.Count == 0 || rows[^1].Id <= row.Id;
            rows.Add(row);
        }

        return isSorted ? rows : rows.OrderBy(row => row.Id).ToList();
    }

    /// <summary>Writes a row, new or not. True when there was none before.</summary>
    public bool Write(int id, string field, string value)
    {
        update ??= RowCommand($"UPDATE {table} SET value = $value WHERE id = $id AND field = $field");
        if (Execute(update, id, field, value) > 0)
            return false;

        insert ??= RowCommand($"INSERT INTO {table} (id, field, value) VALUES ($id, $field, $value)");
        Execute(insert, id, field, value);
        return true;
    }

    public int CountRecords() => Ask($"SELECT COUNT(DISTINCT id) FROM {table} WHERE id > 0");

    /// <summary>0 for an empty table.</summary>
    public int GetMaxId() => Ask($"SELECT COALESCE(MAX(id), 0) FROM {table} WHERE id <= {int.MaxValue}");

    public void Delete(int id) => Execute($"DELETE FROM {table} WHERE id = {id}");

    public void DeleteAll() => Execute($"DELETE FROM {table}");

    private SqliteCommand RowCommand(string sql)
    {
        var command = database.CreateCommand();
        command.CommandText = sql;
        command.Parameters.Add("$id", SqliteType.Integer);
        command.Parameters.Add("$field", SqliteType.Text);
        command.Parameters.Add("$value", SqliteType.Text);
        return command;
    }

    private static int Execute(SqliteCommand command, int id, string field, string value)
    {
        command.Parameters[0].Value = id;
        command.Parameters[1].Value = field;
        command.Parameters[2].Value = value;
        return command.ExecuteNonQuery();
    }

    private int Ask(string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        return Convert.ToInt32(command.ExecuteScalar());
    }

    private void Execute(string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
