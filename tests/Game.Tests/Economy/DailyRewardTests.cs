using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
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
    [InlineData(9, 28, "2026-03-16T00:01", 1, 1)]
    public void Each_date_counts_one_day_once_the_player_has_some_matches(int matches, int day, string now, int newDay, int cycles)
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var (user, player) = (UserDBManager.user.Current, App.Instance.Get<IPlayerDataService>()!);
        (user.totalGamePlayCount, user.currentDayForReward, user.lastLoginDate) = (matches, day, new DateTime(2026, 3, 15, 9, 0, 0, DateTimeKind.Utc));
        var time = DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture);
        Assert.Equal(newDay != day, DailyRewardsSetting.Instance.TryBeginDay(player, time));
        Assert.Equal((newDay, cycles), (user.currentDayForReward, user.currentCycleDailyrewards));
        Assert.False(DailyRewardsSetting.Instance.TryBeginDay(player, time));
    }

    [Fact]
    public void A_day_pays_at_once_and_its_coins_wait_for_the_money_to_show()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var player = App.Instance.Get<IPlayerDataService>()!;
        UserDBManager.user.Current.totalGamePlayCount = 3;
        var before = player.SoftCurrency;
        DailyRewardsSetting.Instance.TryBeginDay(player, DateTime.UtcNow);
        var reward = DailyRewardsSetting.Instance.GetDailyRewardsForDay(1).commonReward;
        Assert.Equal((before + reward.count, reward.count), (player.SoftCurrency, GameSettings.Instance.flySoftCount));
    }
}
