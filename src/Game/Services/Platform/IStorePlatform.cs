namespace Sixfold.Game.Services;

/// <summary>A shop for real money. Every request answers exactly once, in a later frame.</summary>
public interface IStorePlatform
{
    /// <summary>Empty until the store is open.</summary>
    IReadOnlyList<StoreProduct> Products { get; }

    /// <summary>
    /// What was paid and not finished, also in earlier runs of the program, as it may be stopped before the goods are saved. Known once the store
    /// is open.
    /// </summary>
    IReadOnlyList<StorePurchase> Unfinished { get; }

    /// <param name="orders">Everything the game sells; what the store doesn't know is left out.</param>
    /// <param name="done">Whether the store is open.</param>
    void Open(IReadOnlyList<StoreOrder> orders, Action<bool> done);

    /// <param name="product">One of <see cref="Products"/>.</param>
    /// <param name="purpose">Kept with the purchase until its goods are delivered.</param>
    /// <param name="done">Paid, or why not.</param>
    void Purchase(StoreProduct product, string purpose, Action<StorePurchase> done);

    /// <summary>The goods are saved, so the store may forget the purchase.</summary>
    void Finish(StorePurchase purchase);
}
