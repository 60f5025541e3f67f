using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IStoreService"/>
[InjectionAlias(typeof(IStoreService))]
public sealed class StoreService : Service, IStoreService
{
    public void BuyProduct(string productId, Action<string>? onComplete, Action<string>? onError) => Platform.Store.Buy(productId, isPaid =>
    {
        Log("The purchase of {0} {1}.", productId, isPaid ? "is paid" : "did not happen");
        (isPaid ? onComplete : onError)?.Invoke(productId);
    });

    public IProductData GetProductInfo(string productId) => Platform.Store.GetProduct(productId);
}
