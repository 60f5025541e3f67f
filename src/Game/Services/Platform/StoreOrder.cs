namespace Sixfold.Game.Services;

/// <summary>A product that the game wants to sell.</summary>
/// <param name="ProductId">The game's own id, by which <see cref="StoreProduct"/> and <see cref="StorePurchase"/> name it too.</param>
/// <param name="StoreId">What the store knows it by.</param>
public sealed record StoreOrder(string ProductId, string StoreId, bool IsSubscription, string Title);
