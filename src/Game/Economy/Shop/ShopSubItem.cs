using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A face of a <see cref="ShopItem"/>: shows what is sold and sells it.</summary>
public class ShopSubItem : DIBehaviour
{
    public Image? itemIcon;
    public Label? nameText, countText;

    /// <summary>Without it the card only shows the product, and the code that uses the card sells it.</summary>
    public Label? priceText;

    /// <summary>The sign of the currency it costs. Goes with what it lies in when it is sold for real money.</summary>
    public Image? priceIcon;

    /// <summary>The price has its currency's colour.</summary>
    public bool isPriceTinted = true;

    /// <summary>The light behind gold, and behind cash.</summary>
    public SceneObject? fxGoldObject, fxCashObject;

    [Inject] protected readonly ILocaleService localeService = null!;
    [Inject] protected readonly IPlayerDataService playerDataService = null!;
    [Inject] protected readonly IStoreService storeService = null!;

    /// <summary>An exchange.</summary>
    public ResourceProductSettings? Settings { get; private set; }

    /// <summary>A product for real money. One of both is there.</summary>
    public IAPProductSettings? IAPsettings { get; private set; }

    public IProductData? IAPData { get; private set; }

    public bool doDestroyItemAfterBuy { get; set; }

    private (MoneyType Type, int Count) Money => (Settings, IAPsettings) switch
    {
        ({ } exchange, _) => (exchange.SellCurrency, exchange.SellCount),
        (_, { } product) => (product.pack.Money, product.pack.count),
        _ => default,
    };

    public void Init(ResourceProductSettings settings, bool doDestroyItemAfterBuy)
    {
        (Settings, this.doDestroyItemAfterBuy) = (settings, doDestroyItemAfterBuy);
        var looks = ResourcesConfigs.Instance;
        priceIcon?.Sprite = looks.GetIconByType(settings.BuyCurrency);
        priceText.Write(settings.BuyCount.ToString(CultureInfo.InvariantCulture));
        if (isPriceTinted)
            foreach (var part in (Graphic?[])[priceIcon, priceText])
                part?.Color = looks.GetColorByType(settings.BuyCurrency);
        countText?.Color = looks.GetColorByType(settings.SellCurrency);
        Draw(settings.Icon, settings.productId, settings.DisplayName, settings.SellCount);
    }

    public void Init(IAPProductSettings settings, bool doDestroyItemAfterBuy)
    {
        (IAPsettings, this.doDestroyItemAfterBuy) = (settings, doDestroyItemAfterBuy);
        priceText?.Alignment = TextAlignment.Midline;
        priceIcon?.Transform.Parent?.Owner.SetActive(false);
        CheckIAPProducts();
        if (Money is { Type: not MoneyType.None } money)
            countText?.Color = ResourcesConfigs.Instance.GetColorByType(money.Type);
        Draw(settings.Icon, settings.ProductID, settings.DisplayName, settings.pack.count);
        Subscribe(NotificationType.OnIAPInitializedResult, OnIAPInitialized);
    }

    public void OnBuyClick()
    {
        UISoundType.DefaultButtonClick.Play();
        // Gold that became cash first would pay several times what the same costs in gold beside it.
        if (Settings is { BuyCurrency: MoneyType.SoftCurrency } one && playerDataService.SoftCurrency < one.BuyCount)
            App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_shop", "ids_enough_cash"));
        else if (Settings is { } exchange)
            Purchase.Of(exchange, playerDataService).Start(playerDataService, OnExchanged);
        else if (IAPsettings is { } product)
            storeService.Offer(product.ProductID, product.pack.Money != MoneyType.None ? StartFlyResources : TellAndGo);
    }

    public void CheckIAPProducts()
    {
        if (IAPsettings is null)
            return;
        IAPData = storeService.GetProductInfo(IAPsettings.ProductID);
        priceText.Write(IAPData.Available ? IAPData.PriceString : localeService.GetString("ids_not_available"));
    }

    protected virtual void DrawAdditionalInfo() { }

    private void OnIAPInitialized(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is true)
            CheckIAPProducts();
    }

    private void Draw(Sprite? icon, string productId, string displayName, int count)
    {
        itemIcon?.Sprite = icon;
        nameText.Write(localeService.GetProductName(productId, displayName));
        countText.Write(string.Create(CultureInfo.InvariantCulture, $"x{count}"));
        fxGoldObject.SafeSetActive(Money.Type == MoneyType.HardCurrency);
        fxCashObject.SafeSetActive(Money.Type == MoneyType.SoftCurrency);
        DrawAdditionalInfo();
    }

    private void OnExchanged()
    {
        StartFlyResources();
        TellAndGo();
    }

    private void TellAndGo()
    {
        var notice = ShowAlertNotificationParams.Notice(localeService, "ids_shop", "ids_buy_complete");
        if (Money is { Type: not MoneyType.None, Type: var type })
            (notice.Picture, notice.PictureLight) = (ResourcesConfigs.Instance.GetPictureByType(type), ResourcesConfigs.Instance.GetColorByType(type));
        App.Instance.Dispatch(NotificationType.ShowAlert, notice);
        if (doDestroyItemAfterBuy && this.Exists())
            Transform.Parent?.Owner.Destroy();
    }

    /// <summary>The card may be gone by now; the money then comes from the bar's own start.</summary>
    private void StartFlyResources() => MoneyFlight.Start(Money.Type, Money.Count, this.Exists() ? Transform : null);
}
