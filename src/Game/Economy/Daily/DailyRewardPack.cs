using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>What one day of the cycle brings.</summary>
public record struct DailyRewardPack
{
    /// <summary>From 1; 0 for none.</summary>
    public int day;

    public RewardPack commonReward;
}
