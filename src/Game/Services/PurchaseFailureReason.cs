namespace Sixfold.Game.Services;

/// <summary>Why the store sold nothing.</summary>
public enum PurchaseFailureReason
{
    PurchasingUnavailable = 0,
    ProductUnavailable = 1,
    UserCancelled = 2,
    PaymentDeclined = 3,
    Unknown = 4,
}
