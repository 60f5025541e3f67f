using Microsoft.Data.Sqlite;

namespace Sixfold.Game.Data;

/// <summary>The owner of the catalogue: every item there is, with all that is fixed about it.</summary>
public static class DBManager
{
    /// <summary>Every table of either database, in construction order; links are resolved through it.</summary>
    public static readonly List<DBTable> initedTables = [];

    public static SqliteConnection? database;
}
