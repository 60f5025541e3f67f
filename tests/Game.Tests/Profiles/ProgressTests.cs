/*
 * Checks the rules by which a player's progress changes: kills, ratings, leagues, seasons, items,
 * purchases, armour, friends, boosters and stored settings. The tests share no progress, as each
 * gets its own offline game, which has no data folder. They change the profile through game.Data,
 * the user record or the tables of UserDBManager, and then compare the result with the raw fields
 * or with what the same tables read back. Limits and prices come from the game's own tables where
 * the rule depends on them.
 */
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;

namespace Sixfold.Game.Tests.Profiles;

public sealed class ProgressTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so this game starts fresh and
    /// Dispose ends it after the case.
    /// </summary>
    private readonly PlayerGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Kills_by_weapon_are_counted_in_the_profile()
    {
        // The entry with zero kills and the one whose key is no number are skipped when reading.
        // They aren't written back either: 9 goes from 2 to 3, 12 from 5 to 6, and the new weapon
        // 4 is put at the end.
        game.User.weaponsKills = "12=5;7=0;x=3;9=2";
        Assert.Equal(new Dictionary<int, int> { [12] = 5, [9] = 2 }, game.Data.WeaponsKills);
        game.Data.AddWeaponKill(9, false);
        game.Data.AddWeaponsKills(new() { [4] = 2, [12] = 1 }, false);
        Assert.Equal("12=6;9=3;4=2;", game.User.weaponsKills);
    }

    [Fact]
    public void The_rating_of_a_higher_rank_brings_the_rank_and_what_it_unlocks()
    {
        var ranks = DBManager.playerRankTable.ToList();
        var heard = new List<int>();
        UserTable.onRankUpdate += heard.Add;
        // One point below the second rank must still leave the first.
        game.Data.AddRating(ranks[1].raiting - 1);
        Assert.Equal(1, game.Data.Rank);
        // AddRating takes a difference, so the current rating is subtracted to land exactly on the
        // fourth rank's threshold. The jump passes two ranks but is announced once, and the
        // unlocked items belong to the rank reached.
        game.Data.AddRating(ranks[3].raiting - game.Data.Rating);
        // The event belongs to the type and not to this game, so the handler would otherwise
        // outlive the test.
        UserTable.onRankUpdate -= heard.Add;

        Assert.Equal((ranks[3].id, 1), (game.Data.Rank, heard.Count));
        Assert.All(game.User.NewUnlockedItems, item => Assert.Equal(ranks[3].id, DBManager.itemTable.GetRecordById<ItemRecord>(item)!.requiredRank));
        // More than the player has: the rating stops at 0 and the rank falls back to the first.
        // The league score below stops at 0 in the same way, after 4 - 10.
        game.Data.RemoveRating(100_000);
        Assert.Equal((0, 1), (game.Data.Rating, game.Data.Rank));
        game.Data.AddLigueScore(4);
        game.Data.AddLigueScore(-10);
        Assert.Equal(0, game.Data.LigueScore);
    }

    /// <summary>Those on another device of the player's. With a rank that they don't know they couldn't book a match.</summary>
    [Fact]
    public void Older_programs_find_no_rank_in_the_profile_that_they_dont_know()
    {
        var heard = new List<int>();
        UserTable.onRankUpdate += heard.Add;
        // Begins at the last rank that older programs know and climbs through those above it. The
        // game reports the true rank, while the stored playerRank stays at the shared one.
        foreach (var rank in DBManager.playerRankTable.Skip(PlayerRankTable.LastSharedRank - 1))
        {
            game.Data.AddRating(rank.raiting - game.Data.Rating);
            // One point above the threshold must not announce the rank again; the list compared at
            // the end has each rank once.
            game.Data.AddRating(1);
            Assert.Equal((rank.id, PlayerRankTable.LastSharedRank), (game.Data.Rank, game.User.playerRank));
        }
        UserTable.onRankUpdate -= heard.Add;
        Assert.Equal(DBManager.playerRankTable.Select(static rank => rank.id).Skip(PlayerRankTable.LastSharedRank - 1), heard);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    [InlineData(false, 2, 1)]
    public void Only_a_higher_league_is_celebrated(bool isNew, params int[] leagues)
    {
        // The sum sets the score to one point above the league's threshold, whatever it was
        // before. In the last row the second step is negative, from league 2 down to 1, and takes
        // the celebration away.
        foreach (var league in leagues)
            game.Data.AddLigueScore(LeaguesSettings.Instance.GetLeagues[league].LigueScore + 1 - game.Data.LigueScore);
        Assert.Equal(isNew, game.User.is_new_league);
    }

    [Fact]
    public void Kills_raise_the_season_and_the_big_pass_skips_levels()
    {
        var season = BattleSeasonSetting.Instance;
        // Runs one time more than the first level's kill count, which is enough to be in level 2.
        for (var i = 0; i <= season.Levels[0].killsCount; i++)
            game.Data.AddSeasonKill();
        Assert.Equal(2, game.User.battle_season_level);

        game.Data.AddTakenReward(2, 0);
        game.Data.AddTakenReward(2, 3);
        game.Data.AddTakenReward(1, 5);
        // Levels stand in the order in which a reward was first taken, and a 1 marks the place of
        // a taken reward: places 0 and 3 of level 2, place 5 of level 1.
        Assert.Equal("2-100100_1-000001_", game.User.season_items_taken);

        game.Data.AddSeasonPremiumPlus();
        // The big pass lifts the level by its setting and one more.
        Assert.Equal(2 + season.premium_plus_levels_add + 1, game.User.battle_season_level);
    }

    [Fact]
    public void Items_come_go_and_leave_a_weapon_in_the_slot()
    {
        var inventory = UserDBManager.userInventory;
        var start = PlayerStartedItems.Instance.GetWeapons[0];
        Assert.True(inventory.HasItem(start.weapon!.item.id));
        inventory.RemoveItem(start.weapon.item.id, 1, false);
        // The weapon just removed is still in its slot, so the player is never left without one
        // there.
        Assert.Equal(start.weapon.id, game.User.GetIdWeaponUpgradeBySlot((int)start.weaponClass));

        // An item outside the starting equipment, so that its count begins at zero.
        var item = DBManager.itemTable.First(item => PlayerStartedItems.Instance.GetItemRecordByItemId(item.id) == null);
        Assert.False(inventory.HasItem(item.id));
        inventory.AddItem(item.id, 5, false);
        inventory.AddItem(item.id, 5, false);
        inventory.RemoveItem(item.id, 3, false);
        Assert.Equal(7, inventory.GetItemCount(item.id));
        // Taking 10 from 7 removes the record instead of leaving zero or a negative count.
        inventory.RemoveItem(item.id, 10, false);
        Assert.Null(inventory.GetObjectByItemId(item.id));
        // Adding an id that no item has leaves no trace and throws nothing.
        inventory.AddItem(1_000_000, 1, false);
        Assert.Equal(0, inventory.GetItemCount(1_000_000));
    }

    [Fact]
    public void Buying_takes_the_money_or_nothing()
    {
        var item = DBManager.itemTable.First(item => item.ItemType == DBItemType.Ammo || item.ItemType == DBItemType.Consumable);
        // The player may own some already, so the result is measured against this count.
        var before = UserDBManager.userInventory.GetItemCount(item.id);
        game.Data.AddCurrency(MoneyType.SoftCurrency, 99);
        Assert.False(UserDBManager.user.BuyItem(item.id, 100, 0, MoneyType.SoftCurrency, 1));
        game.Data.AddCurrency(MoneyType.SoftCurrency, 1);
        // The price of 100 is for both pieces together: the money falls to exactly 0 while the
        // count grows by 2. With 99 the purchase above was refused and took nothing.
        Assert.True(UserDBManager.user.BuyItem(item.id, 100, 0, MoneyType.SoftCurrency, 2));
        Assert.Equal((0, before + 2), (game.Data.SoftCurrency, UserDBManager.userInventory.GetItemCount(item.id)));
    }

    [Fact]
    public void Armour_wears_and_is_mended()
    {
        var armour = UserDBManager.userItemsDurabilitiesTable;
        var piece = DBManager.armorsTable.First();
        var full = piece.durabilityValue;
        armour.TryRemoveDurability(piece.idItem, 1, false);
        Assert.Equal(full - 1, armour.GetRecordByItemId(piece.idItem)!.currentDurability);
        // Twice the full value stops at 0, and the repair below stops at full although it offers
        // 50 more. A weapon has no durability record.
        armour.TryRemoveDurability(piece.idItem, full * 2, false);
        Assert.Equal(0, armour.GetRecordByItemId(piece.idItem)!.currentDurability);
        armour.TryAddDurability(piece.idItem, full + 50, true);
        Assert.Equal(full, armour.GetRecordByItemId(piece.idItem)!.currentDurability);
        Assert.Null(armour.GetRecordByItemId(DBManager.weaponTable.First().idItem));
    }

    [Fact]
    public void The_leaderboard_remembers_who_moved()
    {
        var board = UserDBManager.userPlayersRaiting;
        board.ApplyRatings([new(7, 10, "a", "A", null), new(9, 5, "b", "B", null)], LeaderboardType.Global);
        board.ApplyRatings([new(4, 20, "a", "A", null), new(5, 8, "c", null, null)], LeaderboardType.Global);
        // The same ratings a second time must not wipe out the movement: a went from 7 to 4 and
        // keeps its 3. The newcomer c has 0, and b is gone because the newer list lacks it.
        board.ApplyRatings([new(4, 20, "a", "A", null), new(5, 8, "c", null, null)], LeaderboardType.Global);
        Assert.Equal([("c", 0), ("a", 3)], board.GetAllRecords(LeaderboardType.Global).Select(record => (record.playerId, record.deltaPosition)));
        Assert.Empty(board.GetAllRecords(LeaderboardType.League));
    }

    [Fact]
    public void Friends_are_told_of_and_forgotten()
    {
        var told = new List<UpdateFriendsNotificationParams>();
        App.Instance.Subscribe(NotificationType.OnFriendsListUpdate, (_, data) => told.Add((UpdateFriendsNotificationParams)data!));

        Assert.True(game.Data.TryAddFriend("f1", "Ada", 3));
        Assert.False(game.Data.TryAddFriend("f1", "Ada", 3));
        // None and -1 mean "leave as it is": the status and avatar 3 stay, and just the name
        // changes.
        game.Data.UpdateFriendData("f1", FriendStatus.None, "Ada L.", -1, true);
        var friend = UserDBManager.userFriends.GetFriendRecord("f1", true)!;
        Assert.Equal(("Ada L.", 3, FriendStatus.WaitFriendConfirmation), (friend.friendName, friend.friendAvaId, friend.FriendStatus));
        // A rejection removes the friend, and the notice carries the status he had before. The
        // refused second request above sent no notice, so three are heard in all.
        game.Data.UpdateFriendData("f1", FriendStatus.FriendRejected, "Ada", -1, true);
        Assert.Equal([FriendUpdateType.Add, FriendUpdateType.Update, FriendUpdateType.Remove], told.Select(change => change.UpdateType));
        Assert.Equal(FriendStatus.WaitFriendConfirmation, told[^1].LastFriendStatus);

        game.Data.AddFriend("f2", FriendStatus.PlayerRejected, "Bob", 0, true);
        // A rejection holds for four days: one minute before the end it still counts, and at four
        // days the status is None again.
        UserDBManager.userFriends.GetFriendRecord("f2", false)!.StatusDate = DateTime.UtcNow.AddDays(-4).AddMinutes(1);
        Assert.Equal(FriendStatus.PlayerRejected, game.Data.GetFriendStatus("f2"));
        UserDBManager.userFriends.GetFriendRecord("f2", false)!.StatusDate = DateTime.UtcNow.AddDays(-4);
        Assert.Equal(FriendStatus.None, game.Data.GetFriendStatus("f2"));

        // Neither f1, who was removed, nor f2, whose rejection has run out, takes up a place, so
        // the full number fits and one more is refused.
        for (var i = 0; i < UserFriendsTable.MaxFriends; i++)
            Assert.True(game.Data.TryAddFriend("many" + i, "x", 0));
        Assert.False(game.Data.TryAddFriend("one more", "x", 0));
    }

    [Fact]
    public void Boosters_last_longer_when_bought_again()
    {
        game.User.StartDoubleArmorBooster(TimeSpan.FromHours(20), 100);
        game.User.StartDoubleArmorBooster(TimeSpan.FromHours(6), 100);
        Assert.True(game.User.GetDoubleArmorTimeLeft(out var hours, out var minutes, out _));
        // 20 and 6 hours add up to 26, of which a moment has passed when they are read, hence
        // 25:59. The shots add up too.
        Assert.Equal((25, 59, 200), (hours, minutes, game.User.DoubleDamageShots));
    }

    /// <summary>
    /// Blank text and JSON of the wrong shape give zeros instead of an exception, unknown fields
    /// are passed over, and absent ones count as 0.
    /// </summary>
    [Theory]
    [Provokes("public data can't be read")]
    [InlineData("", 0, 0)]
    [InlineData("   ", 0, 0)]
    [InlineData("{\"Rating\":7,\"More\":1}", 7, 0)]
    [InlineData("[1]", 0, 0)]
    public void Public_data_of_others_is_read_with_care(string text, int rating, int gold)
    {
        Assert.Equal(new PlayerPublicData(rating, 0, gold, 0), game.Data.ParsePlayerPublicData(text));
        Assert.Equal("""{"Rating":0,"SoftCurrency":0,"HardCurrency":0,"KeysCurrency":0}""", game.Data.CurrentPlayerPublicDataJson);
    }

    [Fact]
    [Provokes("layout of the controls can't be read")]
    public void The_layout_of_the_controls_is_stored_and_read_back()
    {
        var layout = game.Data.InputSettings!;
        Assert.Equal(16, layout.Length);
        // The new list replaces the whole layout: of 16 controls one remains, and its changed
        // alpha is read back.
        game.Data.ChangeInputSettings([layout[7] with { alpha = 0.5f }]);
        Assert.Equal([layout[7] with { alpha = 0.5f }], game.Data.InputSettings!);
        game.User.virtual_control_settings = "{}";
        // Saving and applying the profile makes the game read the raw text anew. An object where a
        // list belongs gives null.
        UserDBManager.ApplyUserProfile(UserDBManager.SaveToBytes());
        Assert.Null(game.Data.InputSettings);
    }
}
