using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>Sells like a store but takes no money. What its price list leaves out can't be bought.</summary>
public sealed class LocalStore : IStorePlatform
{
    private readonly List<StoreProduct> products = [];

    /// <summary>Asks the player; answers null for yes, else why nothing is sold. Without it every purchase succeeds.</summary>
    public Action<StoreProduct, Action<PurchaseFailureReason?>>? Confirm { get; set; }

    public IReadOnlyList<StoreProduct> Products => products;

    public void Open(IReadOnlyList<StoreOrder> orders, Action<bool> done) => NextFrame.Call(() =>
    {
        products.Clear();
        var list = World.Current.Content.Load<LocalStoreSettings>("Settings/LocalStore");
        foreach (var order in orders)
            if (list?.prices.Find(p => p.product == order.ProductId) is { } entry && !products.Exists(p => p.Id == order.ProductId))
                products.Add(new StoreProduct(order.ProductId, order.Title, "", Math.Round((decimal)entry.price, 2), list.currency));
        done(list is not null);
    });

    public void Purchase(StoreProduct product, Action<StorePurchase> done)
    {
        if (Confirm is null)
            Finish(null);
        else
            Confirm(product, Finish);

        void Finish(PurchaseFailureReason? failure)
        {
            var number = Guid.NewGuid().ToString("N");
            NextFrame.Call(() => done(failure is null ? new StorePurchase(product, null, number, "local:" + number) : new StorePurchase(product, failure)));
        }
    }
}
