namespace Sixfold.Game.Data;

/// <summary>A level of the season. It holds six rewards at most.</summary>
public sealed class BattleSeasonLevelCondition
{
    /// <summary>From 1.</summary>
    public int level;

    /// <summary>The season's kills, all together, that complete the level.</summary>
    public int killsCount;

    public List<RewardPack> commonRewards = [];

    /// <summary>For owners of the season's pass.</summary>
    public List<RewardPack> VIPRewards = [];
}
