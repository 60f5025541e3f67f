using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Data;

public sealed class WriteableTableTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly SqliteConnection database;
    private readonly World world;

    public WriteableTableTests()
    {
        world = new World(new WorldOptions { DataFolder = folder.Root });
        database = new SqliteConnection($"Data Source={Path.Combine(folder.Root, "user.db")};Pooling=False");
        database.Open();
        UserDBManager.database = database;
        UserDBManager.Folder = folder.Root;
        WriteableDBRecord.ActiveSceneName = () => "Lobby";
    }

    public void Dispose()
    {
        world.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void What_is_saved_comes_back_as_it_was()
    {
        var date = new DateTime(2031, 5, 17, 21, 4, 33, 127);
        var record = new PlayerTable().MakeNewObject<PlayerRecord>();
        (record.name, record.gold, record.seen, record.speed, record.score) = ("D'Arc; DROP", 7, date, 0.1f, 5_000_000_000);
        record.Save();

        var table = new PlayerTable();
        var read = table.GetObjectById<PlayerRecord>(record.id)!;

        Assert.Equal(("D'Arc; DROP", 7, date, 0.1f, 5_000_000_000), (read.name, read.gold, read.seen, read.speed, read.score));
        Assert.False(table.WasAbuseChange);
    }

    [Fact]
    public void A_changed_field_writes_only_its_own_rows()
    {
        var record = new PlayerTable().MakeNewObject<PlayerRecord>();
        record.Save();
        Execute("CREATE TABLE Log (field TEXT)");
        Execute("CREATE TRIGGER a AFTER UPDATE ON Player BEGIN INSERT INTO Log VALUES (new.field); END");
        Execute("CREATE TRIGGER b AFTER INSERT ON Player BEGIN INSERT INTO Log VALUES (new.field); END");

        record.gold++;
        record.Save();
        UserDBManager.NeedSaveToServer = false;
        record.Save();

        Assert.Equal("gold,h_gold", Ask("SELECT group_concat(field) FROM Log"));
        Assert.True(UserDBManager.NeedSaveToServer);
    }

    [Theory]
    [InlineData("DELETE FROM Player WHERE field = 'h_gold'", 3, true)]
    [InlineData("DELETE FROM Player WHERE field = 'gold'", 0, true)]
    [InlineData("INSERT INTO Player VALUES (9, 'id', '9')", 500, true)]
    [InlineData("UPDATE Player SET value = 'x' WHERE field = 'h_gold'", 500, false)]
    [InlineData("UPDATE Player SET value = 'lots' WHERE field = 'gold'", 0, false)]
    [InlineData("UPDATE Player SET value = '12' WHERE field = 'id'", 500, false)]
    public void Rows_changed_from_outside_show(string sql, int gold, bool isAbuse)
    {
        var record = new PlayerTable().MakeNewObject<PlayerRecord>();
        record.gold = 500;
        record.Save();
        Execute(sql);

        var table = new PlayerTable();

        Assert.Equal(gold, table.GetObjectById<PlayerRecord>(1)!.gold);
        Assert.Equal(isAbuse, table.WasAbuseChange);
        Assert.Equal(gold == 3, UserDBManager.wasCheated);
    }

    [Fact]
    public void Saves_of_a_match_wait_for_the_flush()
    {
        var table = new PlayerTable();
        var record = table.MakeNewObject<PlayerRecord>();
        WriteableDBRecord.ActiveSceneName = () => "Arena";
        for (record.gold = 0; record.gold < 10; record.gold++)
            record.Save();
        Assert.Equal("0", Ask("SELECT COUNT(*) FROM Player"));

        WriteableDBRecord.Flush();

        Assert.Equal("10", Ask("SELECT value FROM Player WHERE field = 'gold'"));
        record.Delete();
        record.Save();
        WriteableDBRecord.Flush();
        Assert.Empty(new PlayerTable().Records);
    }

    private void Execute(string sql) => Ask(sql);

    private string? Ask(string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar()?.ToString();
    }

    private sealed class PlayerTable() : WriteableDBTable(UserDBManager.database, "Player", typeof(PlayerRecord), true, true, true);

    private sealed class PlayerRecord : WriteableDBRecord
    {
        [DBField("name")] public string name = "";
        [DBField("gold", 0, true, "3", true)] public int gold;
        [DBField("seen")] public DateTime seen;
        [DBField("speed")] public float speed;
        [DBField("score")] public long score;
    }
}
