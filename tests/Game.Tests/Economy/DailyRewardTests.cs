using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Tests.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class DailyRewardTests
{
    [Theory]
    [InlineData(2, 0, "2026-03-15T10:00", 0, 0)]
    [InlineData(3, 0, "2026-03-15T10:00", 1, 0)]
    [InlineData(9, 4, "2026-03-15T23:59", 4, 0)]
    [InlineData(9, 4, "2026-03-16T00:01", 5, 0)]
    [InlineData(9, 4, "2026-03-14T10:00", 4, 0)]
    [InlineData(9, 4, "2027-03-10T10:00", 5, 0)]
    [InlineData(9, 9999, "2026-03-16T00:01", 1, 1)]
    public void Each_date_counts_one_day_once_the_player_has_some_matches(int matches, int day, string now, int newDay, int cycles)
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var (user, player) = (UserDBManager.user.Current, App.Instance.Get<IPlayerDataService>()!);
        (user.totalGamePlayCount, user.currentDayForReward, user.lastLoginDate) = (matches, day, new DateTime(2026, 3, 15, 9, 0, 0, DateTimeKind.Utc));
        var time = DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture);
        Assert.Equal(newDay != day, DailyRewardsSetting.Instance.TryBeginDay(time));
        Assert.Equal((newDay, cycles), (user.currentDayForReward, user.currentCycleDailyrewards));
        Assert.False(DailyRewardsSetting.Instance.TryBeginDay(time));
    }

    [Fact]
    public void A_clock_that_was_years_ahead_costs_one_day_at_most()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.totalGamePlayCount = 9;
        var today = new DateTime(2026, 3, 15, 9, 0, 0, DateTimeKind.Utc);
        Assert.Equal([true, false, true], new[] { today.AddYears(4), today, today.AddDays(1) }
            .Select(now => DailyRewardsSetting.Instance.TryBeginDay(now)));
    }

    [Fact]
    public void A_day_pays_at_once_and_its_coins_wait_for_the_money_to_show()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var player = App.Instance.Get<IPlayerDataService>()!;
        UserDBManager.user.Current.totalGamePlayCount = 3;
        var before = player.SoftCurrency;
        DailyRewardsSetting.Instance.TryBeginDay(DateTime.UtcNow);
        var reward = DailyRewardsSetting.Instance.GetDailyRewardsForDay(1).commonReward;
        Assert.Equal((before + reward.count, reward.count), (player.SoftCurrency, GameSettings.Instance.flySoftCount));
    }

    [Fact]
    public void Ten_evenings_bring_ten_rewards_though_each_ends_by_a_power_cut()
    {
        using var home = new TestFolder();
        var folder = home.Root;
        var evening = new DateTime(2026, 12, 27, 20, 0, 0, DateTimeKind.Utc);
        for (var day = 0; day < 10; day++, evening = evening.AddDays(1))
        {
            using var game = new PlayerGame(folder);
            game.User.totalGamePlayCount = 3 + day;
            Assert.Equal([true, false, false], new[] { 0, 0, 3 }.Select(hours => DailyRewardsSetting.Instance.TryBeginDay(evening.AddHours(hours))));
            folder = game.Kill();
        }
        using var last = new PlayerGame(folder);
        var had = Enumerable.Range(1, 10).Select(day => DailyRewardsSetting.Instance.GetDailyRewardsForDay(day).commonReward).ToList();
        Assert.Equal(10, last.User.currentDayForReward);
        Assert.Equal(had.Where(reward => reward.resource == MoneyType.SoftCurrency).Sum(reward => reward.count), last.Data.SoftCurrency);
        Assert.All(had.Where(reward => reward.type == RewardType.Item), reward => Assert.True(UserDBManager.userInventory.HasItem(reward.item!.id)));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(-1, true)]
    public void Whoever_looks_at_the_days_past_midnight_is_told_how_to_get_the_next_reward(int lastDay, bool isTold)
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.lastLoginDate = DateTime.UtcNow.AddDays(lastDay);
        var dialog = (DailyRewardsDialog)game.Dialogs.CreateDialog(ViewName.DailyRewardsDialog);
        game.Frames(10);
        Assert.Equal(isTold, dialog.timer!.Text == "Next reward: open this window again");
    }

    [Fact]
    public void A_taken_week_turns_the_page()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        UserDBManager.user.Current.currentDayForReward = 7;
        var dialog = (DailyRewardsDialog)game.Dialogs.CreateDialog(ViewName.DailyRewardsDialog);
        dialog.InitWithData(new object[] { DailyRewardsSetting.Instance.GetDailyRewardsForDay(7), false });
        Assert.Equal(("Day 7", "1", "6"), (dialog.days[6].day_txt!.Text, dialog.week_label_txt!.values![0], dialog.got_rewards_txt!.values![0]));
        dialog.OnTakeRewardsClick();
        game.Frames(40);
        Assert.Equal(("Day 14", "2", "7"), (dialog.days[6].day_txt!.Text, dialog.week_label_txt.values[0], dialog.got_rewards_txt.values[0]));
        Assert.DoesNotContain(dialog.days, day => day.taken_icon!.IsActive || day.can_take_bg!.IsActive);
        dialog.OnTakeRewardsClick();
        game.Frames(20);
        Assert.False(dialog.Exists());
    }
}
