using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Sells for real money.</summary>
public interface IStoreService : IService
{
    /// <summary>Exactly one of the two is called, in a later frame, with the product's id.</summary>
    void BuyProduct(string productId, Action<string>? onComplete, Action<string>? onError);

    /// <summary>Never null, also for a product that the store doesn't know.</summary>
    IProductData GetProductInfo(string productId);
}
