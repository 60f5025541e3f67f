/*
 * Sells products for real money and books what they give. Run opens the platform's store with a
 * list of orders, and until OnOpened reports success the product list stays empty and purchases
 * are refused. BuyProduct checks for obstacles and hands over to the store, whose answer goes
 * through OnPurchased to Deliver, at once or after a wait for the profile. Purchases left
 * unfinished by an earlier run enter the same path from OnOpened. Deliver books the goods and the
 * transaction number in one save and only then finishes the purchase, so a repeated purchase is
 * recognised by its number.
 */
using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <inheritdoc cref="IStoreService"/>
[InjectionAlias(typeof(IStoreService))]
public sealed class StoreService : Service, IStoreService
{
    /// <summary>How many numbers of delivered purchases are kept. The store asks about one only until it is finished.</summary>
    private const int KeptPurchases = 20;

    [Inject] private readonly IapProductsSettings iapProductsSettings = null!;
    [Inject] private readonly OffersSettings offersSettings = null!;
    [Inject] private readonly IAnalyticsService analyticsService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    /// <summary>Products that the player is just being asked to pay for.</summary>
    private readonly HashSet<string> atTill = [];

    /// <summary>
    /// Built at first use from the injected settings, which a field initializer could not read.
    /// </summary>
    private ProductGoods? goods;
    private bool isOpen;

    /// <summary>
    /// Empty until the store is open, so lookups by id give null then without a check of their own.
    /// </summary>
    public IReadOnlyList<StoreProduct> ProductList => isOpen ? Platforms.Store.Products : [];

    public override void Run()
    {
        base.Run();
        InitializePurchasing();
    }

    private ProductGoods Goods => goods ??= new ProductGoods(iapProductsSettings, offersSettings, playerDataService);

    public bool IsInitialized() => isOpen;

    /// <summary>
    /// Does nothing once the store is open; after a failed opening a further call tries again.
    /// </summary>
    public void InitializePurchasing()
    {
        LogMessage("InitializePurchasing: " + IsInitialized());
        if (!IsInitialized())
            Platforms.Store.Open(ListOrders(), OnOpened);
    }

    public void BuyProduct(string productId, Action<string>? onComplete, Action<string>? onError, string purpose = "")
    {
        if (FindObstacle(productId, purpose) is { } obstacle)
        {
            LogMessage(obstacle);
            // A refusal is reported a frame later, so onError does not run before BuyProduct has
            // returned to its caller. The notification carries only Unknown; the precise obstacle
            // goes to the log.
            NextFrame.Call(() =>
            {
                Guard(() => onError?.Invoke(productId));
                Dispatch(NotificationType.OnIAPProcessingResult, IAPNotificationParams.Create(productId, PurchaseFailureReason.Unknown));
            });
            return;
        }
        LogMessage($"Purchasing product asychronously: '{productId}'");
        atTill.Add(productId);
        // The product can't be null here, because FindObstacle has already refused an id that
        // isn't in the list.
        Platforms.Store.Purchase(GetProductById(productId)!, purpose, purchase =>
        {
            // Cleared before the callbacks run, so an onError that offers the same product again
            // isn't refused as still being bought.
            atTill.Remove(productId);
            OnPurchased(purchase, onComplete, onError);
        });
    }

    public void RestorePurchases() => LogError(IsInitialized()
        ? "RestorePurchases FAIL. Not supported on this platform. Current = " + Environment.OSVersion.Platform
        : "RestorePurchases FAIL. Not initialized.");

    /// <summary>
    /// Gives the first match, or null when the id is unknown or the store isn't open. A blank id is
    /// also logged as an error.
    /// </summary>
    public StoreProduct? GetProductById(string productId)
    {
        if (!string.IsNullOrWhiteSpace(productId))
            return ProductList.FirstOrDefault(product => product.Id == productId);
        LogError("<color=red>Product ID is empty!</color>");
        return null;
    }

    /// <summary>
    /// A product missing from the list gives an info without the flags and texts set below.
    /// Available says only that the store lists it; whether the player may still have it is checked
    /// in FindObstacle at the purchase.
    /// </summary>
    public IProductData GetProductInfo(string productId) => GetProductById(productId) is not { } product
        ? new IAPProductInfo(productId)
        : new IAPProductInfo(productId)
        {
            Initialized = true,
            Available = true,
            Price = product.Price,
            PriceString = product.PriceString,
            Title = product.Title,
            Description = product.Description,
        };

    private static void LogMessage(string text) => Engine.Log.Info("<color=yellow>[StoreService]</color> " + text);

    private static void LogError(string text) => Engine.Log.Error("<color=yellow>[StoreService]</color> " + text);

    private List<StoreOrder> ListOrders()
    {
        var orders = new List<StoreOrder>();
        foreach (var item in iapProductsSettings.goldItemsList.Concat(iapProductsSettings.gunItemsList))
            Add(item, item.DisplayName);
        // An offer brings its own title, which keeps Add from casting it to IAPProductSettings.
        foreach (var offer in offersSettings.Offers)
            Add(offer, offer.offerID);
        Add(iapProductsSettings.premiumCase);
        Add(iapProductsSettings.vipSubscription, isSubscription: true);
        Add(iapProductsSettings.killScreenMedpack);
        Add(iapProductsSettings.primePack);
        Add(iapProductsSettings.doubleArmor);
        Add(iapProductsSettings.season_premium, isSubscription: true);
        Add(iapProductsSettings.season_premium_plus, isSubscription: true);
        return orders;

        // An item without a product id is logged and left out, and the rest are still ordered.
        // Without a title the item must be an IAPProductSettings, or the cast throws.
        void Add(IAPItem item, string? title = null, bool isSubscription = false)
        {
            if (string.IsNullOrEmpty(item.ProductID))
                LogError("Product options error: " + item);
            else
                orders.Add(new StoreOrder(item.ProductID, PublisherSettings.Instance.StoreIdOf(item.ProductID), isSubscription, title ?? ((IAPProductSettings)item).DisplayName));
        }
    }

    /// <summary>The reason why the product can't be offered now; null when it can.</summary>
    private string? FindObstacle(string productId, string purpose)
    {
        // Comes first because the list is empty before opening, and the next check would then
        // report an unknown product instead of the real reason.
        if (!IsInitialized())
            return $"BuyProductID [{productId}] FAIL. Not initialized.";
        if (GetProductById(productId) is null)
            return "BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase";
        if (atTill.Contains(productId))
            return $"BuyProductID [{productId}] FAIL. It is being bought.";
        return Goods.CanBeHad(productId, purpose) ? null : $"BuyProductID [{productId}] FAIL. The player has it.";
    }

    private void OnOpened(bool success)
    {
        isOpen = success;
        if (success)
        {
            LogMessage("OnInitialized");
            StartRoutine(TellWhenRecordsAreThere());
            // Goes through a copy, since a delivery started here may finish its purchase before
            // the loop ends. These purchases have no callbacks, so listeners learn of them by
            // notification.
            foreach (var purchase in Platforms.Store.Unfinished.ToArray())
                StartRoutine(DeliverWhenSettled(purchase));
            return;
        }
        LogError("OnInitializeFailed InitializationFailureReason:NoProductsAvailable");
        Dispatch(NotificationType.OnIAPInitializedResult, new NotificationParams(false));
    }

    /// <summary>Tells that the store is open only once the player's records are there, because screens read them at once.</summary>
    private IEnumerator TellWhenRecordsAreThere()
    {
        while (!UserDBManager.readyForLink)
            yield return null;
        Dispatch(NotificationType.OnIAPInitializedResult, new NotificationParams(true));
    }

    private void OnPurchased(StorePurchase purchase, Action<string>? onComplete, Action<string>? onError)
    {
        // A failure means nothing is to be delivered: the buyer's callback runs first, then the
        // notification goes out to other listeners.
        if (purchase.Failure is { } reason)
        {
            Guard(() => onError?.Invoke(purchase.ProductId));
            LogError($"OnPurchaseFailed: FAIL. Product: '{purchase.ProductId}', PurchaseFailureReason: {reason}");
            Dispatch(NotificationType.OnIAPProcessingResult, IAPNotificationParams.Create(purchase.ProductId, reason));
            UISoundType.InAppPurchaseFailed.Play();
            return;
        }
        LogMessage("Processing transaction: " + purchase.TransactionId);
        if (UserDBManager.IsSettled)
            Deliver(purchase, onComplete, onError);
        else
            StartRoutine(DeliverWhenSettled(purchase, onComplete, onError));
    }

    /// <summary>Delivers a paid purchase. If the player's profile isn't there yet, the purchase waits for it.</summary>
    private IEnumerator DeliverWhenSettled(StorePurchase purchase, Action<string>? onComplete = null, Action<string>? onError = null)
    {
        while (!UserDBManager.IsSettled)
            yield return null;
        Deliver(purchase, onComplete, onError);
    }

    private void Deliver(StorePurchase purchase, Action<string>? onComplete, Action<string>? onError)
    {
        var user = UserDBManager.user.Current;
        // The numbers are stored as one text, each followed by a semicolon: "A1;B2;" gives A1 and
        // B2. Null counts as none delivered.
        var delivered = (user.deliveredPurchases ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries);
        if (delivered.Contains(purchase.TransactionId))
        {
            // The goods were delivered, but the program was stopped before it could tell the store.
            Platforms.Store.Finish(purchase);
            return;
        }
        // On failure Finish isn't reached, and neither are the success notification nor the
        // analytics.
        if (!TryBook(purchase, delivered))
        {
            Guard(() => onError?.Invoke(purchase.ProductId));
            return;
        }
        // If the goods didn't reach the disk, leave the purchase open. The next start sees whether they are there.
        if (!UserDBManager.IsBehind)
            Platforms.Store.Finish(purchase);
        // Runs after the booking, so a listener that reads the player's records finds the goods
        // there.
        Guard(() => onComplete?.Invoke(purchase.ProductId));
        Dispatch(NotificationType.OnIAPProcessingResult, IAPNotificationParams.Create(purchase.ProductId));
        UISoundType.InAppPurchaseComplete.Play();
        // Price and currency come from the current product list, not from the purchase; if the
        // product isn't listed, no transaction is reported.
        if (GetProductById(purchase.ProductId) is { } product)
            Guard(() => analyticsService.Transaction(product.Id, product.Currency, (float)product.Price, purchase.TransactionId, purchase.Receipt));
    }

    /// <summary>
    /// Books the goods together with the note that they were delivered. If that fails, neither is booked and the purchase stays open.
    /// </summary>
    private bool TryBook(StorePurchase purchase, string[] delivered)
    {
        // Set to true as the last step of the save. If Give refuses or Save throws, Guard logs the
        // error and this stays false, which is how the caller learns of it.
        var isBooked = false;
        Guard(() => UserDBManager.SaveTogether(() =>
        {
            if (!Goods.Give(purchase.ProductId, purchase.Purpose))
                throw new InvalidOperationException($"Nobody knows what {purchase.ProductId} gives.");
            // The new number goes to the end and the last 20 are kept, so with 20 already there
            // the oldest drops out. The format must stay the one that Deliver splits.
            var user = UserDBManager.user.Current;
            user.deliveredPurchases = string.Concat(delivered.Append(purchase.TransactionId).TakeLast(KeptPurchases).Select(static one => one + ";"));
            // A player who has paid sees fewer advertisements from then on.
            user.wasPayment |= !iapProductsSettings.notDisableAdsIds.Contains(purchase.ProductId);
            user.Save();
            isBooked = true;
        }));
        return isBooked;
    }

    /// <summary>The money has been taken, so an error in one listener must not stop the rest.</summary>
    private static void Guard(Action action)
    {
        // Covers only what the action does before it returns; the error is logged and the caller
        // goes on as if nothing was thrown.
        try
        {
            action();
        }
        catch (Exception error)
        {
            Engine.Log.Exception(error, "a purchase");
        }
    }
}
