/*
 * Compares building and linking the game's tables with merely reading rows from the same database.
 * `Run` opens the file, hands the connection to `DBManager`, and times `Load` and `ReadRows` in
 * turn. `ReadRows` takes its table names from `DBManager.initedTables`, so it covers the tables
 * listed there when it runs. The connection in `DBManager` is shared state: it is set before the
 * first load and cleared after the last.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Bench;

/// <summary>Building the catalogue's linked records costs little more than reading their rows.</summary>
public sealed class CatalogueFigures : IFigure
{
    private const int Runs = 60;

    /// <summary>
    /// Functions rather than tables, so that each run builds new ones and the building falls within
    /// the measured time.
    /// </summary>
    private static readonly Func<WriteableDBTable>[] Tables =
    [
        () => new ItemTable(true, false), () => new WeaponTable(true, false), () => new WeaponUpgradeTable(true, false),
        () => new PlayerRankTable(true, false), () => new WeaponAccessoriesTable(true, false), () => new WeaponSkinsTable(true, false),
        () => new ArmorTable(true, false), () => new ArmorUpgradeTable(true, false), () => new ConsumableTable(true, false),
        () => new ChestTable(true, false), () => new SkinTable(true, false), () => new CollectionsTable(true, false),
    ];

    public string Name => "catalogue";

    public IEnumerable<Measure> Run()
    {
        using var world = new World();
        var file = world.Content.FindFile("DB/game", ".db")!.FullPath;
        // Read only, so measuring can't change the catalogue. Without pooling, disposing the
        // connection really closes the file.
        using var database = new SqliteConnection($"Data Source={file};Mode=ReadOnly;Pooling=False");
        database.Open();
        DBManager.database = database;

        // In turns, and the best of each: other work on the machine only ever adds time.
        var ours = new List<double>();
        var plain = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            ours.Add(Time(Load));
            plain.Add(Time(() => ReadRows(database)));
        }

        DBManager.database = null;
        // Ours may take twice the plain time: 9 ms against 5 gives 1.8 and holds, 11 against 5
        // gives 2.2 and doesn't.
        yield return new Measure("catalogue: load and link, against reading its rows", ours.Min(), plain.Min(), "ms", 2);
    }

    /// <summary>
    /// Builds all tables before it connects the first, since a record may link to a table that
    /// stands later in the list.
    /// </summary>
    private static void Load()
    {
        var tables = Array.ConvertAll(Tables, build => build());
        foreach (var table in tables)
            table.ConnectTables();
    }

    /// <summary>
    /// Fetches all three columns and drops them, so that the baseline pays for turning them into
    /// numbers and strings as well.
    /// </summary>
    private static void ReadRows(SqliteConnection database)
    {
        foreach (var table in DBManager.initedTables)
        {
            using var command = database.CreateCommand();
            command.CommandText = $"SELECT id, field, value FROM {table.TableName}";
            using var reader = command.ExecuteReader();
            while (reader.Read())
                _ = (reader.GetInt32(0), reader.GetString(1), reader.GetString(2));
        }
    }

    private static double Time(Action action)
    {
        var clock = Stopwatch.StartNew();
        action();
        return clock.Elapsed.TotalMilliseconds;
    }
}
