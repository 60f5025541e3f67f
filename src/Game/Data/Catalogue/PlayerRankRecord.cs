namespace Sixfold.Game.Data;

/// <summary>A step of the ladder that players climb. Its id is the rank's number, from 1.</summary>
public sealed class PlayerRankRecord : WriteableDBRecord
{
    [DBField("code")] public string code = "";
    [DBField("name")] public string name = "";
    [DBField("idMedia")] public int idMedia;

    /// <summary>The rating that reaches this rank.</summary>
    [DBField("raiting")] public int raiting;

    /// <summary>
    /// Below this rating the rank is lost. One above the <see cref="PlayerRankTable.LastSharedRank"/> is lost below its <see cref="raiting"/> already.
    /// </summary>
    [DBField("minRaiting")] public int minRaiting;

    [DBField("minCountOnWin")] public int minPercentCountOnWin;
    [DBField("maxCountOnWin")] public int maxPercentCountOnWin;

    /// <summary>Share of the cards' contents that a won match pays at this rank.</summary>
    [DBField("percentBonusRewardOnWin")] public int percentBonusRewardOnWin;
    [DBField("killBonus")] public float killBonus;
    [DBField("assistBonus")] public float assistBonus;
    [DBField("headshotBonus")] public float headshotBonus;
    [DBField("mvpBonus")] public float mvpBonus;
    [DBField("victoryBonus")] public float victoryBonus;
    [DBField("rewardMoneyTypes")] public string rewardMoneyTypes = "";
    [DBField("rewardMoneyCounts")] public string rewardMoneyCounts = "";

    /// <summary>What each match won at this rank pays, as a new array.</summary>
    public CurrencyRewardStruct[] CurrencyRewards =>
        NumberList.Read(rewardMoneyTypes)
            .Zip(NumberList.Read(rewardMoneyCounts), (type, count) => new CurrencyRewardStruct((MoneyType)type, count))
            .ToArray();
}
