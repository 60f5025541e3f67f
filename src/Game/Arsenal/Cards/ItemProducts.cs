using Sixfold.Game.Data;
using Sixfold.Game.Services;

namespace Sixfold.Game.Arsenal;

/// <summary>Which items are sold for real money.</summary>
internal static class ItemProducts
{
    /// <summary>What the store says about the product that sells an item; null for what it doesn't sell.</summary>
    public static IProductData? Find(ItemRecord item, IapProductsSettings products, IStoreService store) =>
        products.FindProductOf(item.id) is { } product ? store.GetProductInfo(product.ProductID) : null;
}
