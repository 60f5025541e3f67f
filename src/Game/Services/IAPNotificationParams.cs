using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>How a purchase for real money ended.</summary>
public sealed class IAPNotificationParams : NotificationParams
{
    public string ProductID { get; private init; } = "";

    /// <summary>Null on success.</summary>
    public PurchaseFailureReason? FailureReason { get; private init; }

    public object? ExtraData { get; private init; }

    public static IAPNotificationParams Create(string productID, PurchaseFailureReason? failureReason = null, object? extraData = null) =>
        new() { ProductID = productID, FailureReason = failureReason, ExtraData = extraData };

    public override string ToString() => $"[IAPNotificationParams] {ProductID}, {FailureReason}";
}
