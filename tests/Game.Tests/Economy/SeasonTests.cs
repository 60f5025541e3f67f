using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class SeasonTests : IDisposable
{
    private readonly ViewWorld game = new();

    public SeasonTests()
    {
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        Season = BattleSeasonSetting.Instance;
        User.isBattleTutorialFinished = true;
    }

    private static UserRecord User => UserDBManager.user.Current;

    private static IPlayerDataService Player => App.Instance.Get<IPlayerDataService>()!;

    private BattleSeasonSetting Season { get; }

    public void Dispose() => game.Dispose();

    /// <summary>A slot that a level's look lacks would hide its reward, and one of the wrong row would ask for the pass.</summary>
    [Fact]
    public void Every_reward_can_be_had_and_has_its_place()
    {
        var levels = Season.Levels;
        Assert.Equal(Enumerable.Range(1, levels.Length), levels.Select(level => level.level));
        Assert.All(levels.Zip(levels.Skip(1)), pair => Assert.True(pair.First.killsCount < pair.Second.killsCount));
        Assert.All(levels, level => Assert.Contains((level.commonRewards.Count, level.VIPRewards.Count), new[] { (1, 1), (2, 3) }));
        Assert.All(levels.SelectMany(level => level.commonRewards.Concat(level.VIPRewards)), reward =>
            Assert.True(reward.type == RewardType.Resource || DBManager.itemTable.GetRecordById<ItemRecord>(reward.item!.id) is { isHidden: false }));
    }

    [Theory]
    [InlineData("Level", 3)]
    [InlineData("WideLevel", 10)]
    public void A_click_shows_the_reward_that_it_meets(string look, int level)
    {
        var row = Copy("Ui/Season/" + look).Get<BattleSeasonItem>()!;
        row.Init(Season.Levels[level - 1]);
        var shown = new List<BattleSeasonRewardIconView>();
        row.OnActiveItemClick += info => shown.Add(info.view!);
        foreach (var icon in row.item_icons)
            icon.Get<Button>()!.OnClick.Invoke();
        Assert.Equal(row.item_icons, shown);
    }

    [Theory]
    [InlineData(0, 1, "0", "10")]
    [InlineData(10, 2, "0", "15")]
    [InlineData(44, 3, "19", "20")]
    public void The_bar_tells_the_level_and_what_is_missing(int kills, int level, string made, string needed)
    {
        User.battle_season_kills = kills;
        var bar = Copy("Ui/Season/Progress").Get<BattleSeasonsInfo>()!;
        game.Frames(30);
        Assert.Equal((level, $"{level}"), (User.battle_season_level, bar.level_label!.Text));
        Assert.Equal([made, needed], bar.kills_count_label!.values!);
        Assert.InRange(bar.progress_img!.Size.X / bar.progress_bg!.Size.X, 0, 1);
        Assert.Equal(level > 1, bar.glow_icon!.IsActive);
    }

    [Fact]
    public void At_the_last_level_the_bar_is_full_and_counts_to_none()
    {
        User.battle_season_kills = Season.Levels[^2].killsCount + 1;
        var bar = Copy("Ui/Season/Progress").Get<BattleSeasonsInfo>()!;
        game.Frames(30);
        Assert.Equal(Season.Levels.Length, User.battle_season_level);
        Assert.False(bar.kills_count_label!.Owner.IsActive);
        Assert.Equal(bar.progress_bg!.Size.X, bar.progress_img!.Size.X, 0.5f);
    }

    /// <summary>Few levels lie behind a beginner, and many behind a veteran.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pass_fills_every_place_with_something_that_it_brings(bool isVeteran)
    {
        User.battle_season_level = isVeteran ? Season.Levels.Length - 1 : 1;
        game.Dialogs.CreateDialog(ViewName.BattleSeasonOffersDialog);
        game.Frames(10);
        var places = game.World.Find<BattleSeasonOffersDialog>()!.Owner.GetAllInChildren<BattleSeasonRewardDemoView>().ToList();
        Assert.NotEmpty(places);
        Assert.All(places, place => Assert.NotNull(place.CurrentReward.item));
    }

    [Fact]
    public void Nobody_is_sold_levels_at_the_last_one()
    {
        User.battle_season_level = Season.Levels.Length;
        game.Dialogs.CreateDialog(ViewName.BattleSeasonOffersDialog);
        game.Frames(10);
        Assert.False(game.World.Find<BattleSeasonOffersDialog>()!.Owner.GetAllInChildren<BattleSeasonOfferItem>(evenInactive: true).Single(static offer => offer.Owner.IsActive).is_prem_plus);
    }

    [Fact]
    public void A_reward_is_taken_once_with_its_level_and_its_pass()
    {
        User.battle_season_level = 3;
        var row = Row(3);
        var (free, pass) = (row.item_icons[0], row.item_icons[1]);
        Assert.Equal((true, false, true), (free.complete_item_view!.IsActive, pass.complete_item_view!.IsActive, pass.lock_icon!.IsActive));
        pass.StartTakingReward();
        Assert.False(pass.TakeReward());

        var mask = Season.Levels[2].commonRewards[0].item!.id;
        free.StartTakingReward();
        free.StartTakingReward();
        Assert.Equal((1, "3-100000_"), (UserDBManager.userInventory.GetItemCount(mask), User.season_items_taken));
        Assert.True(free.taken_icon!.IsActive);

        // Bought with the screen open.
        Player.AddSeasonPremium();
        Assert.True(pass.complete_item_view.IsActive);
        pass.StartTakingReward();
        Assert.Equal("3-110000_", User.season_items_taken);
        Assert.False(Row(4).item_icons[0].TakeReward());
    }

    [Fact]
    public void Of_two_capsules_one_opens_and_the_other_waits_in_storage()
    {
        var level = Season.Levels.First(static level => level.commonRewards is [{ type: RewardType.Item, count: > 1 }] && Capsule(level) is not null);
        User.battle_season_level = level.level;
        Assert.True(Row(level.level).item_icons[0].TakeReward());
        Assert.Equal(Capsule(level)!.id, CaseDraw.Last!.CaseId);
        Assert.Equal(level.commonRewards[0].count - 1, UserDBManager.userInventory.GetItemCount(Capsule(level)!.idItem));

        static ChestRecord? Capsule(BattleSeasonLevelCondition level) => DBManager.chestTable.GetRecordByItemId(level.commonRewards[0].item!.id);
    }

    [Fact]
    public void A_double_is_sold_once_or_waits()
    {
        User.battle_season_level = 3;
        var slot = Row(3).item_icons[0];
        UserDBManager.userInventory.AddItem(Season.Levels[2].commonRewards[0].item!.id, 1, false);
        slot.StartTakingReward();
        game.Frames(5);
        Sale().CloseDialog();
        game.Frames(5);
        Assert.Equal((0, true), (Player.HardCurrency, slot.complete_item_view!.IsActive));

        // The slot shows another level by the time that the next double is sold.
        slot.StartTakingReward();
        game.Frames(5);
        var sale = Sale();
        slot.ShowItem(new BattleSeasonItem.BattleSeasonRewardInfo { reward_pack_info = Season.Levels[0].commonRewards[0], level = 1 });
        sale.OnDiscardClick();
        sale.OnDiscardClick();
        Assert.Equal((DiscardItemSetting.Instance.GetDiscardCostByType(DiscardType.Common), "3-100000_"), (Player.HardCurrency, User.season_items_taken));
    }

    [Fact]
    public void The_screen_opens_where_the_player_is_and_shows_what_comes_next()
    {
        (User.battle_season_level, User.battle_season_kills, User.is_new_season_level) = (6, 105, true);
        var screen = (BattleSeasonScreen)game.Dialogs.CreateDialog(ViewName.BattleSeasonScreen);
        // Without a picture yet it would be a white sheet.
        Assert.False(screen.active_item_view!.mainIcon!.Owner.IsActive);
        game.Frames(40);
        var shown = screen.scroller!.ActiveCells.Cast<BattleSeasonItem>().ToList();
        Assert.Contains(shown, row => row.CurrentLevel == 7);
        Assert.Equal(Season.Levels[7].VIPRewards[0], screen.active_item_view!.CurrentReward);
        Assert.False(User.is_new_season_level);
    }

    private SellExistItemDialog Sale() => Assert.IsType<SellExistItemDialog>(game.Dialogs.GetOpenedDialogByName(ViewName.SellExistItemDialog));

    private BattleSeasonItem Row(int level)
    {
        var row = Copy("Ui/Season/Level").Get<BattleSeasonItem>()!;
        row.Init(Season.Levels[level - 1]);
        return row;
    }

    private SceneObject Copy(string template)
    {
        var copy = game.World.Content.Load<SceneObject>(template)!.Copy(game.Container.ScreensLayer);
        game.Frames(1);
        return copy;
    }
}
