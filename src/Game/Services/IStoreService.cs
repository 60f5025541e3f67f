using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Sells for real money. It never hands out goods: the buyer does so in his completion callback.</summary>
public interface IStoreService : IService
{
    IReadOnlyList<StoreProduct> ProductList { get; }

    bool IsInitialized();

    void InitializePurchasing();

    /// <summary>Exactly one of the callbacks comes, in a later frame, and only for this purchase.</summary>
    void BuyProduct(string productId, Action<string>? onComplete, Action<string>? onError);

    /// <summary>Only some phones know this.</summary>
    void RestorePurchases();

    StoreProduct? GetProductById(string productId);

    /// <summary>For a product that the store doesn't know, only the id is filled in.</summary>
    IProductData GetProductInfo(string productId);
}
