using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Bench;

/// <summary>The player's changes cost what they change: few rows on disk, no pause in a match, nothing on the line twice.</summary>
public sealed class PlayerFigures : IFigure
{
    private const int Runs = 500;

    public string Name => "player";

    public IEnumerable<Measure> Run()
    {
        using var world = new World(new WorldOptions());
        App.Device = DeviceIdentity.Make("bench");
        WriteableDBRecord.ActiveSceneName = () => "Lobby";
        DBManager.Init(null, false).MoveNext();
        foreach (var item in DBManager.itemTable)
            UserDBManager.userInventory.AddItem(item.id, 1, true);

        var database = UserDBManager.database!;
        var user = UserDBManager.user.Current;
        var before = CountWrites(database);
        user.softCurrency++;
        user.Save();
        yield return new Measure("player: rows written for one changed field", CountWrites(database) - before, 2, "rows");

        var save = Time(() =>
        {
            user.softCurrency++;
            user.Save();
        });
        using var plain = database.CreateCommand();
        plain.CommandText = """
            SAVEPOINT a; UPDATE User SET value = value + 1 WHERE id = 1 AND field = 'launchCount';
            UPDATE User SET value = value || '' WHERE id = 1 AND field = 'h_launchCount'; RELEASE a
            """;
        yield return new Measure("player: saving a field, against two plain updates", save, Time(() => plain.ExecuteNonQuery()), "ms", 4);

        // The middle one of many: the first ones are compiled while they run.
        var uploads = new double[Runs];
        for (var i = 0; i < Runs; i++)
        {
            var export = UserDBManager.DoSaveToBytes(null, null);
            for (var goesOn = true; goesOn;)
            {
                var clock = Stopwatch.StartNew();
                goesOn = export.MoveNext();
                uploads[i] = Math.Max(uploads[i], clock.Elapsed.TotalMilliseconds);
            }
        }
        Array.Sort(uploads);

        yield return new Measure("player: longest frame of an upload, against a quarter frame", uploads[Runs / 2], 4, "ms");

        WriteableDBRecord.ActiveSceneName = () => "Match";
        var note = Time(() =>
        {
            user.totalKillsCount++;
            user.Save();
        });
        yield return new Measure("player: a save in a match, against a hundredth of a frame", note, 0.16, "ms");

        UserDBManager.Shutdown();
    }

    private static double CountWrites(SqliteConnection database)
    {
        using var command = database.CreateCommand();
        command.CommandText = "SELECT total_changes()";
        return Convert.ToDouble(command.ExecuteScalar());
    }

    /// <summary>Milliseconds of the middle run.</summary>
    private static double Time(Action action)
    {
        var times = new double[Runs];
        for (var i = 0; i < Runs; i++)
        {
            var clock = Stopwatch.StartNew();
            action();
            times[i] = clock.Elapsed.TotalMilliseconds;
        }

        Array.Sort(times);
        return times[Runs / 2];
    }
}
