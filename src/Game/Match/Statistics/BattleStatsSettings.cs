using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>All titles of matches.</summary>
public sealed class BattleStatsSettings : DataAsset
{
    /// <summary>Titles that are earned by play.</summary>
    public BattleTitle[] battleTitles = [];

    /// <summary>Titles for players who earned none.</summary>
    public BattleTitle[] additiveTitles = [];

    public static BattleStatsSettings Instance => DataSet.Load<BattleStatsSettings>("Settings/DB/Titles/Titles");

    public IEnumerable<BattleTitle> GetBattleTitles => battleTitles.Where(title => title.isActive);

    public IEnumerable<BattleTitle> GetAdditiveBattleTitles => additiveTitles.Where(title => title.isActive);
}
