using Microsoft.Data.Sqlite;

namespace Sixfold.Server.Backend;

internal static class SqliteDataReaderExtensions
{
    public static string? GetText(this SqliteDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);
}
