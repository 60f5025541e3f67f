using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Which case each button opens. All ids are those of the case's record.</summary>
public sealed class ChestsData : DataAsset
{
    public ChestSetting? adChest;
    public ChestSetting? commonChest;
    public ChestSetting? rareChest;
    public ChestSetting? epicChest;
    public ChestSetting? exoticChest;

    /// <summary>The product that holds the premium case.</summary>
    public IAPProductSettings premiumChest = new();

    public static ChestsData Instance => DataSet.Load<ChestsData>("Settings/DataSets/ChestsData");

    public int GetAdChest => adChest!.id;

    /// <summary>-1 when the product holds no case.</summary>
    public int GetPremiumChest =>
        premiumChest.pack.item is { } item && DBManager.chestTable.GetRecordByItemId(item.id) is { } chest ? chest.id : -1;

    /// <summary>-1 for a rarity without a case.</summary>
    public int GetChestByRarity(ItemRarity rarity) => rarity switch
    {
        ItemRarity.Common => commonChest!.id,
        ItemRarity.Rare => rareChest!.id,
        ItemRarity.Epic => epicChest!.id,
        ItemRarity.Exotic => exoticChest!.id,
        _ => -1,
    };
}
