using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Economy;

/// <summary>Which rewards of the season the player may take, and the taking: a reward is marked in one step with what it gives.</summary>
internal static class SeasonRewards
{
    /// <summary>It can be bought again and again for the levels that it skips; at the last one there are none left.</summary>
    public static bool IsLargePassOfUse =>
        UserDBManager.user.Current.battle_season_level < BattleSeasonSetting.Instance.Levels[^1].level;

    /// <param name="position">Of the reward in its level, from 0.</param>
    public static bool IsTaken(IPlayerDataService player, int level, int position) =>
        player.BattleSeasonsRewardsTakenInfo.Find(info => info.level == level)?.taken_items[position] is true;

    /// <summary>The player has reached the level, and owns the pass if the reward needs it.</summary>
    public static bool IsOpen(int level, bool isVip) =>
        UserDBManager.user.Current is var user && user.battle_season_level >= level && (!isVip || user.season_vip_status);

    /// <summary>The player has a reward to take.</summary>
    public static bool IsAnyWaiting(IPlayerDataService player) => BattleSeasonSetting.Instance.Levels.Any(level =>
        level.commonRewards.Concat(level.VIPRewards).Index().Any(reward => !reward.Item.IsNone
            && IsOpen(level.level, isVip: reward.Index >= level.commonRewards.Count) && !IsTaken(player, level.level, reward.Index)));

    /// <summary>Where the rarest thing is that the player hasn't won yet, the nearest of several; once he has them all, the rarest of all.</summary>
    public static (BattleSeasonLevelCondition Level, int Position) FindRarest(IPlayerDataService player) => BattleSeasonSetting.Instance.Levels
        .SelectMany(static level => level.commonRewards.Concat(level.VIPRewards).Index(), static (level, reward) => (Level: level, Position: reward.Index, Reward: reward.Item))
        .Where(static place => place.Reward is { Money: MoneyType.None, Record: not null })
        .OrderBy(place => IsTaken(player, place.Level.level, place.Position) || Belongings.IsDuplicate(place.Reward.Record!))
        .ThenByDescending(static place => place.Reward.Record!.ItemRarity)
        .Select(static place => (place.Level, place.Position))
        .First();

    /// <param name="give">Runs inside the step that marks the reward as taken.</param>
    /// <returns>False, and nothing has changed, when it isn't open or was taken before.</returns>
    public static bool TryTake(IPlayerDataService player, BattleSeasonItem.BattleSeasonRewardInfo reward, Action give)
    {
        var isTaken = false;
        UserDBManager.SaveTogether(() =>
        {
            if (!IsOpen(reward.level, reward.is_vip) || IsTaken(player, reward.level, reward.position))
                return;
            player.AddTakenReward(reward.level, reward.position);
            give();
            isTaken = true;
        });
        return isTaken;
    }
}
