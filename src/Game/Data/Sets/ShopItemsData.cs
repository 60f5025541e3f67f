using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Money of the game for other money of the game: first what gold buys, by ascending amount.</summary>
public sealed class ShopItemsData : DataAsset
{
    public List<ResourceProductSettings> cashItems = [];
    public List<ResourceProductSettings> keysItems = [];

    public static ShopItemsData Instance => DataSet.Load<ShopItemsData>("Settings/DataSets/ShopItemsData");

    /// <summary>Null for what only real money buys.</summary>
    public static List<ResourceProductSettings>? GetItemsByCategorie(ShopItemCategories categorie) => categorie switch
    {
        ShopItemCategories.Cash => Instance.cashItems,
        ShopItemCategories.Keys => Instance.keysItems,
        _ => null,
    };
}
