using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The gold paid for an item that the player has already.</summary>
public sealed class DiscardItemSetting : DataAsset
{
    public int commonPrice;
    public int rarePrice;
    public int epicPrice;
    public int exoticPrice;
    public int premPrice;

    public static DiscardItemSetting Instance => DataSet.Load<DiscardItemSetting>("Settings/DataSets/DiscardItemSetting");

    /// <summary>-1 for any other type.</summary>
    public int GetDiscardCostByType(DiscardType type) => type switch
    {
        DiscardType.Common => commonPrice,
        DiscardType.Rare => rarePrice,
        DiscardType.Epic => epicPrice,
        DiscardType.Exotic => exoticPrice,
        DiscardType.Premium => premPrice,
        _ => -1,
    };
}
