using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>A reward for each day on which the player comes back. After the last one the cycle begins anew.</summary>
public sealed class DailyRewardsSetting : DataAsset
{
    public List<DailyRewardPack> dailyRewards = [];

    public static DailyRewardsSetting Instance => DataSet.Load<DailyRewardsSetting>("Settings/DataSets/DailyRewardsData");

    /// <summary>Until the next reward can be had: it begins with the next date, by UTC.</summary>
    public static TimeSpan TimeToNextDay => TimeSpan.FromDays(1) - DateTime.UtcNow.TimeOfDay;

    /// <summary>A new date has begun since the player's last reward, so the next one can be taken.</summary>
    public static bool IsRewardWaiting => UserDBManager.user.Current.lastLoginDate.Date < DateTime.UtcNow.Date;

    public int MaxDays => dailyRewards.Count == 0 ? 0 : dailyRewards.Max(reward => reward.day);

    /// <summary>An empty one for a day without a reward.</summary>
    public DailyRewardPack GetDailyRewardsForDay(int day) => dailyRewards.Find(reward => reward.day == day);

    /// <summary>Counts a new day, once for each date, and gives the player what it brings. Its coins fly when the money shows next.</summary>
    /// <param name="now">UTC.</param>
    public bool TryBeginDay(DateTime now)
    {
        var (user, settings) = (UserDBManager.user.Current, GameSettings.Instance);
        if (MaxDays == 0 || user.totalGamePlayCount < settings.OpenDailyRewardsScreenAfter || (user.currentDayForReward != 0 && user.lastLoginDate.Date == now.Date))
            return false;
        if (user.currentDayForReward != 0 && user.lastLoginDate > now)
        {
            // If the clock was set back, today brings nothing, but the next date does. The player needn't wait until the clock has caught up.
            user.lastLoginDate = now;
            user.Save();
            return false;
        }
        UserDBManager.SaveTogether(() =>
        {
            if (user.currentDayForReward >= MaxDays)
            {
                user.currentCycleDailyrewards++;
                user.currentDayForReward = 0;
            }
            user.currentDayForReward++;
            user.lastLoginDate = now;
            user.Save();
            RewardPacks.Grant(GetDailyRewardsForDay(user.currentDayForReward).commonReward, settings);
        });
        return true;
    }
}
