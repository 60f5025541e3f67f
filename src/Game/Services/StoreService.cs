using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IStoreService"/>
[InjectionAlias(typeof(IStoreService))]
public sealed class StoreService : Service, IStoreService
{
    [Inject] private readonly IapProductsSettings iapProductsSettings = null!;
    [Inject] private readonly OffersSettings offersSettings = null!;
    [Inject] private readonly IAnalyticsService analyticsService = null!;

    private bool isOpen;

    public IReadOnlyList<StoreProduct> ProductList => isOpen ? Platforms.Store.Products : [];

    public override void Run()
    {
        base.Run();
        InitializePurchasing();
    }

    public bool IsInitialized() => isOpen;

    public void InitializePurchasing()
    {
        LogMessage("InitializePurchasing: " + IsInitialized());
        if (!IsInitialized())
            Platforms.Store.Open(ListOrders(), OnOpened);
    }

    public void BuyProduct(string productId, Action<string>? onComplete, Action<string>? onError)
    {
        if (GetProductById(productId) is { } product)
        {
            LogMessage($"Purchasing product asychronously: '{productId}'");
            Platforms.Store.Purchase(product, purchase => OnPurchased(purchase, onComplete, onError));
            return;
        }
        LogMessage(IsInitialized()
            ? "BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase"
            : $"BuyProductID [{productId}] FAIL. Not initialized.");
        NextFrame.Call(() =>
        {
            onError?.Invoke(productId);
            Dispatch(NotificationType.OnIAPProcessingResult, IAPNotificationParams.Create(productId, PurchaseFailureReason.Unknown));
        });
    }

    public void RestorePurchases() => LogError(IsInitialized()
        ? "RestorePurchases FAIL. Not supported on this platform. Current = " + Environment.OSVersion.Platform
        : "RestorePurchases FAIL. Not initialized.");

    public StoreProduct? GetProductById(string productId)
    {
        if (!string.IsNullOrWhiteSpace(productId))
            return ProductList.FirstOrDefault(product => product.Id == productId);
        LogError("<color=red>Product ID is empty!</color>");
        return null;
    }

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

        void Add(IAPItem item, string? title = null, bool isSubscription = false)
        {
            if (string.IsNullOrEmpty(item.ProductID))
                LogError("Product options error: " + item);
            else
                orders.Add(new StoreOrder(item.ProductID, isSubscription, title ?? ((IAPProductSettings)item).DisplayName));
        }
    }

    private void OnOpened(bool success)
    {
        isOpen = success;
        if (success)
        {
            LogMessage("OnInitialized");
            StartRoutine(TellWhenRecordsAreThere());
            return;
        }
        LogError("OnInitializeFailed InitializationFailureReason:NoProductsAvailable");
        Dispatch(NotificationType.OnIAPInitializedResult, new NotificationParams(false));
    }

    /// <summary>Screens that hear of the open store look into the player's record at once.</summary>
    private IEnumerator TellWhenRecordsAreThere()
    {
        while (!UserDBManager.readyForLink)
            yield return null;
        Dispatch(NotificationType.OnIAPInitializedResult, new NotificationParams(true));
    }

    private void OnPurchased(StorePurchase purchase, Action<string>? onComplete, Action<string>? onError)
    {
        var product = purchase.Product;
        if (purchase.Failure is { } reason)
        {
            Guard(() => onError?.Invoke(product.Id));
            LogError($"OnPurchaseFailed: FAIL. Product: '{product.Id}', PurchaseFailureReason: {reason}");
            Dispatch(NotificationType.OnIAPProcessingResult, IAPNotificationParams.Create(product.Id, reason));
            UISoundType.InAppPurchaseFailed.Play();
            return;
        }
        LogMessage("Processing transaction: " + purchase.TransactionId);
        if (UserDBManager.IsSettled)
            Deliver(purchase, onComplete);
        else
            StartRoutine(DeliverWhenSettled(purchase, onComplete));
    }

    /// <summary>Paid is paid: what was bought while the game starts over waits for the player's profile.</summary>
    private IEnumerator DeliverWhenSettled(StorePurchase purchase, Action<string>? onComplete)
    {
        while (!UserDBManager.IsSettled)
            yield return null;
        Deliver(purchase, onComplete);
    }

    private void Deliver(StorePurchase purchase, Action<string>? onComplete)
    {
        var product = purchase.Product;
        Guard(() => onComplete?.Invoke(product.Id));
        Guard(() => RememberPayment(product.Id));
        Dispatch(NotificationType.OnIAPProcessingResult, IAPNotificationParams.Create(product.Id));
        UISoundType.InAppPurchaseComplete.Play();
        Guard(() => analyticsService.Transaction(product.Id, product.Currency, (float)product.Price, purchase.TransactionId, purchase.Receipt));
    }

    /// <summary>Who has paid sees fewer advertisements from then on.</summary>
    private void RememberPayment(string productId)
    {
        var user = UserDBManager.user.Current;
        if (user.wasPayment || iapProductsSettings.notDisableAdsIds.Contains(productId))
            return;
        user.wasPayment = true;
        user.Save();
    }

    /// <summary>The money is taken: an error in what follows must not stop the rest.</summary>
    private static void Guard(Action action)
    {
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
