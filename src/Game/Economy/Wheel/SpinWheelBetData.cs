using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>What the wheel of fortune costs and brings.</summary>
public sealed class SpinWheelBetData : DataAsset
{
    /// <summary>What is bet, won and lost.</summary>
    public MoneyType betType = MoneyType.SoftCurrency;

    /// <summary>The price of one spin.</summary>
    public MoneyType spinCostType = MoneyType.SoftCurrency;

    /// <inheritdoc cref="spinCostType"/>
    public int spinCost;

    /// <summary>Clockwise, each as likely as any other.</summary>
    public List<SectorBetData> bets = [];

    public static SpinWheelBetData Instance => DataSet.Load<SpinWheelBetData>("Settings/DataSets/SpinWheelBetData");
}
