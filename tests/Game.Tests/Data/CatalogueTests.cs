using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Data;

public sealed class CatalogueTests : IDisposable
{
    private readonly CatalogueWorld catalogue = new();

    private static IEnumerable<DBTable> Catalogue => DBManager.initedTables.Except(UserDBManager.initedTables);

    public void Dispose() => catalogue.Dispose();

    [Fact]
    public void Every_record_field_is_written_by_the_build_and_nothing_else()
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(catalogue.Folder, "Cache", "game.db")};Pooling=False");
        database.Open();
        foreach (var table in Catalogue)
        {
            using var command = database.CreateCommand();
            command.CommandText = $"SELECT DISTINCT field FROM {table.TableName}";
            using var reader = command.ExecuteReader();
            var stored = new SortedSet<string>();
            while (reader.Read())
                stored.Add(reader.GetString(0));

            var declared = table.Records[0].GetType().GetFields()
                .SelectMany(field => field.GetCustomAttributes(typeof(DBFieldAttribute), true).Cast<DBFieldAttribute>())
                .SelectMany(field => field.cheatProtected ? new[] { field.name, "h_" + field.name } : [field.name]);
            Assert.Equal(new SortedSet<string>(declared), stored);
        }

        Assert.Equal(12, Catalogue.Count());
        Assert.False(UserDBManager.wasCheated);
        Assert.Empty(catalogue.Errors);
    }

    [Fact]
    public void Records_are_linked_across_the_tables()
    {
        var weapon = DBManager.weaponTable.GetRecordByWeaponName("MP5")!;

        Assert.Equal(439, weapon.item!.id);
        Assert.Same(weapon, weapon.weaponUpgrades[0].weaponRecord);
        Assert.Null(weapon.itemAmmo);
        Assert.Equal("Facet", WeaponTable.GetWeaponDefaultAccessoriesByType(12, WeaponAccessoriesType.Charms)!.accessoriesObject);
        Assert.Same(weapon, DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(6)!.weapon);
        Assert.Contains(DBManager.chestTable.SelectMany(chest => chest.Loot), loot => loot.itemId == 439);
    }

    /// <summary>The build passes it without them, so that a new gun can be tried at once.</summary>
    [Fact]
    public void Every_gun_has_its_pictures_its_name_and_its_sentence()
    {
        var content = catalogue.World.Content;
        var words = content.Load<TextAsset>("Localization/text_EN")!.Text;
        var missing = DBManager.weaponTable.SelectMany(weapon => new (bool Has, string What)[]
        {
            (content.Has($"{WeaponSkinsTable.WeaponIconsPath}/{weapon.weaponIcon}/{weapon.weaponIcon}"), $"{weapon.item!.name}'s picture"),
            (content.Has($"{WeaponSkinsTable.WeaponIconsPath}/{weapon.weaponIcon}/{weapon.weaponIcon}_glow"), $"{weapon.item!.name}'s glow"),
            (words.Contains($"\"ids_arsenal_item_{weapon.idItem}\""), $"ids_arsenal_item_{weapon.idItem}, {weapon.item!.name}'s name"),
            (words.Contains($"\"ids_arsenal_item_info_{weapon.idItem}\""), $"ids_arsenal_item_info_{weapon.idItem}, {weapon.item!.name}'s sentence"),
        }).Where(static thing => !thing.Has).Select(static thing => thing.What);
        Assert.Empty(missing);
    }

    [Theory]
    [InlineData(null, true, false)]
    [InlineData("54", true, false)]
    [InlineData("55", true, true)]
    [InlineData("80", false, false)]
    [InlineData("none", true, false)]
    public void The_tutorial_is_for_those_whose_last_catalogue_had_one(string? lastVersion, bool hasCopy, bool expected)
    {
        var cache = Path.Combine(catalogue.Folder, "Cache");
        File.Delete(Path.Combine(cache, "db_ver"));
        if (lastVersion != null)
            File.WriteAllText(Path.Combine(cache, "db_ver"), lastVersion);
        if (!hasCopy)
            File.Delete(Path.Combine(cache, "game.db"));

        catalogue.Load();

        Assert.Equal(expected, DBManager.NeedTutorial);
        Assert.Equal(DBManager.CurrentVersion.ToString(), File.ReadAllText(Path.Combine(cache, "db_ver")));
    }

    [Fact]
    [Provokes("keeping the catalogue's version")]
    public void A_version_that_cant_be_kept_doesnt_keep_the_player_out()
    {
        var version = Path.Combine(catalogue.Folder, "Cache", "db_ver");
        File.Delete(version);
        Directory.CreateDirectory(version);

        catalogue.Load();

        Assert.Contains(catalogue.Errors, error => error.Contains("catalogue's version"));
    }

    [Fact]
    public void Loading_step_by_step_moves_the_bar_and_ends_ready()
    {
        var host = new SceneObject("Host").Add<Host>();
        host.StartRoutine(DBManager.Init(host, false));
        var seen = new List<float>();
        for (var frame = 0; frame < 40 && !DBManager.WasInited; frame++)
        {
            seen.Add(DBManager.loadingProgress);
            catalogue.World.Step(0.02f);
        }

        Assert.True(DBManager.WasInited);
        Assert.Equal(seen.Order(), seen);
        Assert.Contains(12 / 15f, seen);
        Assert.Equal(1, DBManager.loadingProgress);
    }

    [Theory]
    [InlineData(-5, 1)]
    [InlineData(249, 1)]
    [InlineData(250, 2)]
    [InlineData(1_000_000, 16)]
    public void A_rating_gives_the_highest_rank_it_reaches(int rating, int rank) =>
        Assert.Equal(rank, DBManager.playerRankTable.GetRecordByRaiting(rating)!.id);

    [Theory]
    [InlineData(2, 250, 0)]
    [InlineData(2, 425, 0.5)]
    [InlineData(2, 200, 0)]
    [InlineData(16, 1_000_000, 1)]
    public void The_way_to_the_next_rank_begins_at_the_present_one(int rank, int rating, float progress) =>
        Assert.Equal(progress, DBManager.playerRankTable.GetProgress(rank, rating));

    [Theory]
    [InlineData("", 0)]
    [InlineData("0 1", 1)]
    [InlineData("0 2", 0)]
    [InlineData("0 1 2", 2)]
    public void The_current_level_is_the_last_without_a_gap(string owned, int expected)
    {
        // Three things that nobody starts with stand for the levels.
        var items = DBManager.itemTable.GetRecordsByType(DBItemType.Armor);
        var levels = Enumerable.Range(0, 3).Select(level => new WeaponUpgradeRecord { upgradeLevel = level, idItem = items[level].id }).Reverse();
        DBManager.weaponTable.GetRecordById<WeaponRecord>(15)!.weaponUpgrades = levels.ToArray();
        foreach (var level in owned.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            UserDBManager.userInventory.AddItem(items[int.Parse(level)].id, 1, true);

        Assert.Equal(expected, DBManager.weaponUpgradeTable.GetCurrentWeaponUpgradeRecord(15)!.upgradeLevel);
        Assert.Equal(expected < 2 ? expected + 1 : null, DBManager.weaponUpgradeTable.GetNextWeaponUpgradeRecord(15)?.upgradeLevel);
    }

    [Fact]
    public void Power_weighs_a_clip_with_its_reload()
    {
        var level = new WeaponUpgradeRecord
        {
            damage = 10,
            bulletsPerShot = 1,
            clipSize = 30,
            firingRate = 0.1f,
            reloadSpeedMultiplier = 2,
            firingDistance = 25,
            headDamageMultiplier = 1,
        };

        Assert.Equal(61, level.Power);
    }

    [Fact]
    public void Lists_by_rank_keep_hidden_skins_and_lists_by_class_leave_them_out()
    {
        var gloves = DBManager.skinTable.GetRecordById<SkinRecord>(43)!;
        gloves.item!.isHidden = true;

        Assert.DoesNotContain(gloves, DBManager.skinTable.GetRecordsByClass(SkinClass.Gloves));
        Assert.Contains(gloves, DBManager.skinTable.GetRecordsForRankByClass(1, SkinClass.Gloves)!);
        Assert.Null(DBManager.skinTable.GetRecordsForRankByClass(0, SkinClass.Gloves));
        Assert.Equal("Skins/Gloves", gloves.FXFullPath);
        Assert.Null(DBManager.skinTable.GetRandomSkinByClass(SkinClass.Insignias));
    }

    private sealed class Host : Component;
}
