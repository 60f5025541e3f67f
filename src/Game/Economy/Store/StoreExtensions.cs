using Sixfold.Game.Core;
using Sixfold.Game.Services;

namespace Sixfold.Game.Economy;

/// <summary>What every screen that sells for real money has in common.</summary>
internal static class StoreExtensions
{
    /// <summary>
    /// Offers a product in the store's window and keeps the player from doing anything else meanwhile. The goods are the store's affair.
    /// </summary>
    /// <param name="store">Where it is sold.</param>
    /// <param name="productId">Nothing happens when it isn't available.</param>
    /// <param name="onBought">The goods are the player's. The caller may be gone by then.</param>
    /// <param name="onDeclined">Nothing was sold.</param>
    /// <param name="purpose">See <see cref="ProductGoods.Give"/>.</param>
    public static void Offer(this IStoreService store, string productId, Action? onBought = null, Action? onDeclined = null, string purpose = "")
    {
        if (!store.GetProductInfo(productId).Available)
            return;
        var app = App.Instance;
        app.Dispatch(NotificationType.UiBlockingOperationStart, new UiBlockingNotificationParams(productId));
        store.BuyProduct(
            productId,
            _ =>
            {
                End();
                onBought?.Invoke();
            },
            _ =>
            {
                End();
                onDeclined?.Invoke();
            },
            purpose);

        void End() => app.Dispatch(NotificationType.UiBlockingOperationEnd, new UiBlockingNotificationParams(productId));
    }
}
