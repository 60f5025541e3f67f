using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>
/// Sells for real money, and sees to it that what was paid is delivered exactly once, if need be at the next start.
/// </summary>
public interface IStoreService : IService
{
    IReadOnlyList<StoreProduct> ProductList { get; }

    bool IsInitialized();

    void InitializePurchasing();

    /// <summary>Exactly one of the callbacks comes, in a later frame, and only for this purchase.</summary>
    /// <param name="productId">Refused when the player has no use for it, or is buying it already.</param>
    /// <param name="onComplete">The goods are the player's and saved. For showing it.</param>
    /// <param name="onError">Nothing was sold.</param>
    /// <param name="purpose">Kept with the purchase for its goods.</param>
    void BuyProduct(string productId, Action<string>? onComplete, Action<string>? onError, string purpose = "");

    /// <summary>Only some phones know this.</summary>
    void RestorePurchases();

    StoreProduct? GetProductById(string productId);

    /// <summary>For a product that the store doesn't know, only the id is filled in.</summary>
    IProductData GetProductInfo(string productId);
}
