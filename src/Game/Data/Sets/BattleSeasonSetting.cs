using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The season: levels that kills complete, and how long it lasts.</summary>
public sealed class BattleSeasonSetting : DataAsset
{
    public int endDay = 1;
    public Month endMonth = Month.January;
    public int endYear = 2030;

    /// <summary>Levels that the bigger pass skips.</summary>
    public int premium_plus_levels_add = 5;

    public List<BattleSeasonLevelCondition> levels = [];

    public static BattleSeasonSetting Instance => DataSet.Load<BattleSeasonSetting>("Settings/DataSets/BattleSeasonSetting");

    /// <summary>A new array, ascending.</summary>
    public BattleSeasonLevelCondition[] Levels => [.. levels.OrderBy(condition => condition.level)];

    /// <summary>Midnight, without a time zone.</summary>
    public DateTime EndDate => new(endYear, (int)endMonth, endDay);

    /// <summary>The level being worked on; null when all are done.</summary>
    public BattleSeasonLevelCondition? GetSeasonConditionByResult(int kills) => Array.Find(Levels, condition => condition.killsCount > kills);

    /// <summary>The last level stands for those that don't exist.</summary>
    public BattleSeasonLevelCondition GetConditionByLevel(int level) => Array.Find(Levels, condition => condition.level == level) ?? Levels[^1];

    /// <summary>Null for the first level.</summary>
    public BattleSeasonLevelCondition? GetPrevSeasonCondition(BattleSeasonLevelCondition? condition) =>
        Array.IndexOf(Levels, condition) is > 0 and var place ? Levels[place - 1] : null;

    /// <summary>The season's kills at which the level began.</summary>
    public int GetPrevSeasonConditionKillCount(BattleSeasonLevelCondition? condition) => GetPrevSeasonCondition(condition)?.killsCount ?? 0;
}
