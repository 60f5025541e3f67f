/*
 * Copies the finished tables into a new SQLite file, one database table for each catalogue table
 * and one row for each field of a record, within a single transaction.
 */
using Microsoft.Data.Sqlite;

namespace Sixfold.Catalogue;

/// <summary>Writes the tables in the layout that the game's tables read: a row per record and field.</summary>
internal static class DatabaseWriter
{
    public static void Write(Tables tables, string file)
    {
        // CREATE TABLE fails on a table that exists, so an earlier database has to go first.
        File.Delete(file);
        // Without pooling, disposing the connection closes the file instead of keeping it open for
        // reuse.
        using var database = new SqliteConnection($"Data Source={file};Pooling=False");
        database.Open();
        using var transaction = database.BeginTransaction();
        foreach (var (table, records) in tables.All)
        {
            using var create = database.CreateCommand();
            create.CommandText = $"CREATE TABLE {table} (id INTEGER, field TEXT, value TEXT, PRIMARY KEY (id, field))";
            create.ExecuteNonQuery();

            using var insert = database.CreateCommand();
            insert.CommandText = $"INSERT INTO {table} (id, field, value) VALUES ($id, $field, $value)";
            // The parameters are made once for each table; Insert only changes their values and
            // runs the same command again.
            var id = insert.Parameters.Add("$id", SqliteType.Integer);
            var field = insert.Parameters.Add("$field", SqliteType.Text);
            var value = insert.Parameters.Add("$value", SqliteType.Text);
            foreach (var record in records)
            {
                id.Value = record.Id;
                foreach (var (name, text) in record.Values)
                {
                    Insert(name, text);
                    // A protected "damage" gets a second row, "h_damage", with the value "1".
                    if (record.IsProtected(name))
                        Insert("h_" + name, "1");
                }
            }

            void Insert(string name, string text)
            {
                field.Value = name;
                value.Value = text;
                insert.ExecuteNonQuery();
            }
        }

        transaction.Commit();
    }
}
