using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Profiles;

public sealed class UserDatabaseTests : IDisposable
{
    private readonly TestFolder folder = new();

    private string FilePath => Path.Combine(folder.Root, "user.db");

    public void Dispose() => folder.Dispose();

    [Theory]
    [Provokes("a damaged line")]
    [Provokes("The player's database can't be used")]
    [InlineData(false)]
    [InlineData(true)]
    public void A_program_stopped_in_a_match_loses_nothing(bool isDamaged)
    {
        string left;
        using (var game = new PlayerGame(folder.Root))
        {
            ProfileState.Current.Settle(isGuest: false);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
            Assert.True(UserDBManager.user.BuyItem(DBManager.itemTable.Records[1].id, 100, 0, MoneyType.SoftCurrency, 1));
            UserDBManager.userInventory.AddItem(DBManager.itemTable.Records[2].id, 1, true);
            UserDBManager.userInventory.AddItem(DBManager.itemTable.Records[3].id, 1, true);
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 30);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 12);
            UserDBManager.userInventory.RemoveItem(DBManager.itemTable.Records[2].id, 1, false);
            UserDBManager.userInventory.AddItem(DBManager.itemTable.Records[0].id, 3, true);
            // Used up and bought again.
            UserDBManager.userInventory.RemoveItem(DBManager.itemTable.Records[3].id, 1, false);
            UserDBManager.userInventory.AddItem(DBManager.itemTable.Records[3].id, 5, false);
            left = game.Kill();
        }

        foreach (var file in isDamaged ? (string[])["user.db", "user.db-wal"] : [])
            File.WriteAllText(Path.Combine(left, file), "noise");

        File.AppendAllText(Path.Combine(left, "user.journal"), "\n0123 {\"Table\":\"User\",\"Id\":1,\"Fields\":{\"softCurrency\":\"9999\"}}\nhalf a li");
        using (var game = new PlayerGame(left))
        {
            Assert.Equal(42, game.Data.SoftCurrency);
            Assert.Equal([3, 1, 0, 5], DBManager.itemTable.Records.Take(4).Select(item => UserDBManager.userInventory.GetItemCount(item.id)));
            Assert.False(File.Exists(Path.Combine(left, "user.journal")));
        }
    }

    [Theory]
    [Provokes("a listener")]
    [InlineData("Lobby")]
    [InlineData("Match")]
    public void A_purchase_is_whole_or_nothing_whoever_fails_meanwhile(string scene)
    {
        string left;
        int item, other;
        using (var game = new PlayerGame(folder.Root))
        {
            (item, other) = (DBManager.itemTable.Records[0].id, DBManager.itemTable.Records[1].id);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
            UserDBManager.userInventory.AddItem(other, 1, true);
            NoteMatch("unread");
            WriteableDBRecord.ActiveSceneName = () => scene;
            UserTable.onPlayerCurrencyChanged += (_, _, _) => throw new InvalidOperationException("a listener");
            UserTable.onPlayerDataChanged += () => throw new InvalidOperationException("a listener");
            Assert.True(UserDBManager.user.BuyItem(item, 30, 0, MoneyType.SoftCurrency, 2));
            Assert.Throws<InvalidOperationException>(() => UserDBManager.SaveTogether(() =>
            {
                UserDBManager.user.RemoveCurrency(MoneyType.SoftCurrency, 50);
                UserDBManager.userInventory.RemoveItem(other, 1, false);
                NoteMatch("");
                throw new InvalidOperationException("the purchase itself");
            }));
            AssertBought(game);
            left = game.Kill();
        }

        using (var game = new PlayerGame(left))
            AssertBought(game);

        void AssertBought(PlayerGame game) => Assert.Equal(
            (70, 2, 1, "unread"),
            (game.Data.SoftCurrency, UserDBManager.userInventory.GetItemCount(item), UserDBManager.userInventory.GetItemCount(other), UserDBManager.userDevice.Current.lastRoom));

        // The way back to a match ends together with the booking of its result.
        static void NoteMatch(string room)
        {
            UserDBManager.userDevice.Current.lastRoom = room;
            UserDBManager.userDevice.Current.Save();
        }
    }

    [Fact]
    [Provokes("a damaged line")]
    public void A_journal_cut_anywhere_holds_price_and_item_or_neither()
    {
        string left;
        int item, before;
        using (var game = new PlayerGame(folder.Root))
        {
            item = DBManager.itemTable.Records[0].id;
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
            before = (int)new FileInfo(Path.Combine(folder.Root, "user.journal")).Length;
            UserDBManager.SaveTogether(() =>
            {
                game.Data.RemoveCurrency(MoneyType.SoftCurrency, 30);
                UserDBManager.userInventory.AddItem(item, 1, false);
            });
            left = game.Kill();
        }

        var journal = File.ReadAllBytes(Path.Combine(left, "user.journal"));
        Assert.True(journal.Length > before);
        foreach (var length in new[] { before, before + 1, (before + journal.Length) / 2, journal.Length - 1, journal.Length })
        {
            var copy = Directory.CreateDirectory(Path.Combine(left, $"{length}")).FullName;
            foreach (var file in Directory.GetFiles(left))
                File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
            File.WriteAllBytes(Path.Combine(copy, "user.journal"), journal[..length]);
            using (var game = new PlayerGame(copy))
                Assert.Equal(length == journal.Length ? (70, 1) : (100, 0), (game.Data.SoftCurrency, UserDBManager.userInventory.GetItemCount(item)));
        }
    }

    /// <summary>As while a virus scanner reads it on Windows; here a folder has its name.</summary>
    [Fact]
    [Provokes("the journal of the match")]
    public void A_journal_that_cannot_be_deleted_holds_nobody_up()
    {
        using (var game = new PlayerGame(folder.Root))
        {
            Directory.CreateDirectory(Path.Combine(folder.Root, "user.journal"));
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 42);
            UserDBManager.Flush();
        }

        Directory.Delete(Path.Combine(folder.Root, "user.journal"));
        using (var game = new PlayerGame(folder.Root))
            Assert.Equal(42, game.Data.SoftCurrency);
    }

    [Theory]
    [Provokes("database or disk is full")]
    [InlineData("Lobby")]
    [InlineData("Match")]
    public void A_full_disk_costs_nothing_once_there_is_room(string scene)
    {
        string left;
        List<int> items;
        using (var game = new PlayerGame(folder.Root))
        {
            items = [.. DBManager.itemTable.Records.Select(item => item.id)];
            UserDBManager.userInventory.AddItem(items[0], 1, true);
            WriteableDBRecord.ActiveSceneName = () => scene;
            Ask("PRAGMA max_page_count = 1");
            foreach (var item in items.Skip(1))
                UserDBManager.userInventory.AddItem(item, 2, true);
            UserDBManager.userInventory.RemoveItem(items[0], 1, false);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 50);
            UserDBManager.Flush();
            Assert.True(UserDBManager.IsBehind);

            Ask("PRAGMA max_page_count = 100000");
            UserDBManager.Flush();
            Assert.False(UserDBManager.IsBehind);
            left = game.Kill();
        }

        using (var game = new PlayerGame(left))
        {
            Assert.Equal(50, game.Data.SoftCurrency);
            Assert.Equal(items.Select((_, i) => i == 0 ? 0 : 2), items.Select(UserDBManager.userInventory.GetItemCount));
            Assert.False(game.User.isLocalBan);
        }
    }

    [Fact]
    [Provokes("the disk refuses it")]
    public void A_disk_that_refuses_writes_at_the_start_costs_nothing_of_the_last_match()
    {
        string left;
        using (var game = new PlayerGame(folder.Root))
        {
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
            Ask("CREATE TRIGGER refuse BEFORE UPDATE ON User BEGIN SELECT RAISE(ABORT, 'the disk refuses it'); END");
            Ask("CREATE TRIGGER refuseAll BEFORE DELETE ON User BEGIN SELECT RAISE(ABORT, 'the disk refuses it'); END");
            left = game.Kill();
        }

        using (var game = new PlayerGame(left))
        {
            Assert.Equal((100, true), (game.Data.SoftCurrency, UserDBManager.IsBehind));
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.HardCurrency, 7);
            left = game.Kill();
        }

        using (var game = new PlayerGame(left))
        {
            Assert.Equal((100, 7), (game.Data.SoftCurrency, game.Data.HardCurrency));
            Ask("DROP TRIGGER refuse; DROP TRIGGER refuseAll");
            UserDBManager.Flush();
            Assert.False(UserDBManager.IsBehind);
            left = game.Kill();
        }

        using (var game = new PlayerGame(left))
            Assert.Equal((100, 7), (game.Data.SoftCurrency, game.Data.HardCurrency));
    }

    [Theory]
    [Provokes("The player's database can't be used")]
    [InlineData("noise")]
    [InlineData("cut")]
    [InlineData("foreign")]
    [InlineData("other device")]
    [InlineData("no player")]
    [InlineData("missing")]
    public void A_file_that_is_not_sound_gives_way_to_its_last_good_copy(string fault)
    {
        using (var game = new PlayerGame(folder.Root))
            game.Data.AddCurrency(MoneyType.HardCurrency, 77);
        Spoil(fault);

        using var next = new PlayerGame(folder.Root);

        Assert.Equal(77, next.Data.HardCurrency);
        Assert.Contains(next.Lines, line => line.Contains("its last good copy takes its place"));
        Assert.False(next.User.isLocalBan);
    }

    [Fact]
    [Provokes("it holds no profile")]
    public void A_first_start_that_was_cut_off_is_no_damage()
    {
        using (var database = new SqliteConnection($"Data Source={FilePath};Pooling=False"))
        {
            database.Open();
            new DBRowStore(database, "UserDevice").CreateTable();
        }

        using var game = new PlayerGame(folder.Root);
        Assert.False(UserDBManager.WasDamaged);
    }

    [Fact]
    [Provokes("The player's database can't be used")]
    public void Without_a_good_copy_the_database_begins_anew()
    {
        using (new PlayerGame(folder.Root))
        {
        }

        File.WriteAllText(FilePath, new string('x', 5000));
        File.WriteAllText(FilePath + ".last", "nothing good");
        using var game = new PlayerGame(folder.Root);
        Assert.Equal((0, 1), (game.Data.SoftCurrency, game.Data.Rank));
        Assert.Contains(game.Lines, line => line.Contains("there is no good copy"));
    }

    [Fact]
    [Provokes("Apply user profile")]
    public void An_import_replaces_everything_or_nothing()
    {
        using var game = new PlayerGame(folder.Root);
        var item = DBManager.itemTable.Records[0].id;
        UserDBManager.userInventory.AddItem(item, 5, true);
        game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
        game.Data.PlayerName = "Ada";
        var good = UserDBManager.SaveToBytes();

        foreach (var spoil in new Action<JsonObject>[]
        {
            body => body["UserInventory"] = new JsonObject(),
            body => body["UserInventory"]!.AsArray().Add("noise"),
            body => body["UserInventory"]![0]!["itemCount"] = new JsonArray(),
            body => body["UserWeapons"] = new JsonArray(new JsonObject { ["id"] = 1 }, new JsonObject { ["id"] = 1 }),
            body => body["User"]!.AsArray().Clear(),
            body => body.Clear(),
        })
        {
            var body = UserDBManager.ExportToJSON();
            body["User"]![0]!["softCurrency"] = 7;
            spoil(body);
            Assert.False(UserDBManager.ApplyUserProfile(Gzip.Pack(Encoding.UTF8.GetBytes(body.ToJsonString()))));
        }

        Assert.False(UserDBManager.ApplyUserProfile(good[..^20]));
        Assert.False(UserDBManager.ApplyUserProfile("noise"u8.ToArray()));
        var text = UserDBManager.ExportToJSON().ToJsonString().Replace("\"playerName\":\"", "\"playerName\":\"\\ud800");
        Assert.False(UserDBManager.ApplyUserProfile(Gzip.Pack(Encoding.UTF8.GetBytes(text))));
        Assert.Equal(9, game.Lines.Count(line => line == "Apply user profile error!"));
        Assert.Equal((100, 5), (game.Data.SoftCurrency, UserDBManager.userInventory.GetItemCount(item)));

        game.Data.AddWeaponKill(12, true);
        UserDBManager.userInventory.RemoveItem(item, 5, false);
        game.Data.RemoveCurrency(MoneyType.SoftCurrency, 90);
        Assert.True(UserDBManager.ApplyUserProfile(good));
        Assert.Equal((100, 5), (game.Data.SoftCurrency, UserDBManager.userInventory.GetItemCount(item)));
        Assert.Empty(game.Data.WeaponsKills);
        Assert.Equal(good, UserDBManager.SaveToBytes());
    }

    [Fact]
    public void Rows_changed_by_hand_are_not_believed_and_remembered()
    {
        using (var game = new PlayerGame(folder.Root))
            game.Data.AddCurrency(MoneyType.HardCurrency, 77);
        Execute("DELETE FROM User WHERE field = 'h_goldCurrency'; UPDATE User SET value = 'a lot' WHERE field = 'playerLigue'");

        using var next = new PlayerGame(folder.Root);
        Assert.Equal((0, 0, true), (next.Data.HardCurrency, next.Data.LigueScore, next.User.isLocalBan));
    }

    private void Spoil(string fault)
    {
        switch (fault)
        {
            case "noise":
                File.WriteAllText(FilePath, new string('x', 5000));
                break;
            case "cut":
                using (var file = File.OpenWrite(FilePath))
                    file.SetLength(file.Length / 2);
                break;
            case "foreign":
                File.Delete(FilePath);
                Execute("CREATE TABLE User (name TEXT); INSERT INTO User VALUES ('somebody')");
                break;
            case "other device":
                Execute("UPDATE UserDevice SET value = '0123456789abcdef' WHERE field = 'deviceId'");
                break;
            case "no player":
                Execute("DELETE FROM User WHERE id = 1");
                break;
            default:
                File.Delete(FilePath);
                break;
        }
    }

    private void Execute(string sql)
    {
        using var database = new SqliteConnection($"Data Source={FilePath};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    private static void Ask(string sql)
    {
        using var command = UserDBManager.database!.CreateCommand();
        command.CommandText = sql;
        command.ExecuteScalar();
    }
}
