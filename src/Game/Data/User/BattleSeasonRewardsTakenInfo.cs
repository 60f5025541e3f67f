using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>The rewards taken at one level of the season. As text "3-100100": the level and a flag for each reward.</summary>
public sealed class BattleSeasonRewardsTakenInfo
{
    private const int Rewards = 6;

    public BattleSeasonRewardsTakenInfo()
    {
    }

    public BattleSeasonRewardsTakenInfo(int level, int pos)
    {
        this.level = level;
        AddTakenItem(pos);
    }

    public int level;
    public bool[] taken_items = new bool[Rewards];

    /// <param name="pos">From 0.</param>
    public void AddTakenItem(int pos) => taken_items[pos] = true;

    public void Parse(string code)
    {
        var dash = code.IndexOf('-');
        _ = int.TryParse(dash < 0 ? code : code[..dash], NumberStyles.Integer, CultureInfo.InvariantCulture, out level);
        for (var pos = 0; pos < Rewards; pos++)
            taken_items[pos] = dash >= 0 && dash + 1 + pos < code.Length && code[dash + 1 + pos] == '1';
    }

    public override string ToString() =>
        level.ToString(CultureInfo.InvariantCulture) + "-" + string.Concat(taken_items.Select(taken => taken ? '1' : '0'));
}
