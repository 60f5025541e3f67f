namespace Sixfold.Game.Services;

/// <summary>A product that the game wants to sell.</summary>
public sealed record StoreOrder(string ProductId, bool IsSubscription, string Title);
