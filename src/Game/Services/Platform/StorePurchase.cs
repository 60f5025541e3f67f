namespace Sixfold.Game.Services;

/// <param name="Product">What was to be bought.</param>
/// <param name="Failure">Null when it was paid.</param>
/// <param name="TransactionId">The store's number of the purchase.</param>
/// <param name="Receipt">Its proof.</param>
public sealed record StorePurchase(StoreProduct Product, PurchaseFailureReason? Failure, string TransactionId = "", string Receipt = "");
