namespace Sixfold.Game.Services;

/// <summary>A shop for real money. Every request answers exactly once, in a later frame.</summary>
public interface IStorePlatform
{
    /// <summary>Empty until the store is open.</summary>
    IReadOnlyList<StoreProduct> Products { get; }

    /// <param name="orders">Everything the game sells; what the store doesn't know is left out.</param>
    /// <param name="done">Whether the store is open.</param>
    void Open(IReadOnlyList<StoreOrder> orders, Action<bool> done);

    void Purchase(StoreProduct product, Action<StorePurchase> done);
}
