using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The small rewards that turn up after a won match.</summary>
public sealed class WINBonusRewardSetting : DataAsset
{
    public int maxCountBonusRewards = 5;

    /// <summary>Never empty.</summary>
    public List<RewardPack> bonusRewards = [];

    public static WINBonusRewardSetting Instance => DataSet.Load<WINBonusRewardSetting>("Settings/DataSets/WINBonusRewardData");

    public int MaxCount => maxCountBonusRewards;

    public List<RewardPack> GetBonusRewards => bonusRewards;

    public RewardPack GetRandomBonusReward => bonusRewards[URandom.core.Range(0, bonusRewards.Count)];
}
