namespace Sixfold.Game.Services;

/// <param name="ProductId">What was to be bought.</param>
/// <param name="Purpose">What the buyer wanted it for, where the product alone doesn't say it.</param>
/// <param name="Failure">Null when it was paid.</param>
/// <param name="TransactionId">The store's number of the purchase.</param>
/// <param name="Receipt">Its proof.</param>
public sealed record StorePurchase(string ProductId, string Purpose, PurchaseFailureReason? Failure, string TransactionId = "", string Receipt = "");
