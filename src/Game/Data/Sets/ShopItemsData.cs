using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>What gold buys: cash and keys, by ascending amount.</summary>
public sealed class ShopItemsData : DataAsset
{
    public List<ResourceProductSettings> cashItems = [];
    public List<ResourceProductSettings> keysItems = [];

    public static ShopItemsData Instance => DataSet.Load<ShopItemsData>("Settings/DataSets/ShopItemsData");

    /// <summary>Null for what isn't exchanged for gold.</summary>
    public static List<ResourceProductSettings>? GetItemsByCategorie(ShopItemCategories categorie) => categorie switch
    {
        ShopItemCategories.Cash => Instance.cashItems,
        ShopItemCategories.Keys => Instance.keysItems,
        _ => null,
    };
}
