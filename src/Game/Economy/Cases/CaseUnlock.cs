using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The button that opens a case, for a video, the game's money or real money. What it brings is booked together with the price.</summary>
public sealed class CaseUnlock : DIBehaviour
{
    public Toggle? unlockButton;
    public Label? unlockPriceText;
    public Image? priceIcon;

    /// <summary>What the player has of the money that opens a case.</summary>
    public SceneObject? balance;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IAdvertisementService advertisementService = null!;
    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsSettings = null!;

    private ChestRecord? box;
    private bool isUnlocked;

    /// <summary>Comes once, when all is booked.</summary>
    public event Action<CaseDrop>? Unlocked;

    /// <summary>The lobby's first walk gives one case away.</summary>
    public static bool IsFree => !UserDBManager.user.Current.isMetaTutorialFinished && World.Current.Find<MetaTutorialDialog>() is not { HasOpenedCase: true };

    private string ProductId => (productsSettings.FindProductOf(box?.idItem ?? 0) ?? productsSettings.premiumCase).ProductID;

    public void Init(ChestRecord unlocked)
    {
        App.Inject(this);
        box = unlocked;
        ShowPrice();
    }

    public void OnUnlockClick()
    {
        // It stays a button, however often it is pressed.
        unlockButton?.SetWithoutEvent(false);
        if (isUnlocked || box?.item is not { } item)
            return;
        UserDBManager.user.Current.RemoveNewUnlockedItem = item.id;
        switch (box.ChestType)
        {
            case ChestType.PremiumChest:
                storeService.Offer(ProductId, () => Finish(CaseDraw.Last));
                break;
            case ChestType.RarityChest when IsFree:
                Finish(Open());
                break;
            case ChestType.RarityChest:
                BuyWithMoney(item);
                break;
            default:
                WatchVideo();
                break;
        }
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowPrice());
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (box is not null)
            ShowPrice();
    }

    private void BuyWithMoney(ItemRecord item)
    {
        CaseDrop? drop = null;
        var purchase = new Purchase(item.MoneyType, item.Cost, () => this.Exists() && !isUnlocked, () => drop = Open());
        if (!purchase.Start(playerDataService, () => Finish(drop)))
            UISoundType.DefaultButtonClick.Play();
    }

    private void WatchVideo()
    {
        var app = App.Instance;
        app.Dispatch(NotificationType.UiBlockingOperationStart);
        if (!advertisementService.ShowVideoAd(AdvertisementType.OpeningChest, null, OnResult))
            app.Dispatch(NotificationType.UiBlockingOperationEnd);

        void OnResult(AdvertisementType type, AdvertisementResult result)
        {
            app.Dispatch(NotificationType.UiBlockingOperationEnd);
            if (type == AdvertisementType.OpeningChest && result == AdvertisementResult.FINISHED)
                Finish(Open());
        }
    }

    private CaseDrop Open() => CaseDraw.Open(box!, productsSettings);

    private void Finish(CaseDrop? drop)
    {
        if (drop is null || isUnlocked || !this.Exists())
            return;
        isUnlocked = true;
        Unlocked?.Invoke(drop);
    }

    private void ShowPrice()
    {
        if (box?.item is not { } item)
            return;
        var isMoney = box.ChestType == ChestType.RarityChest && !IsFree;
        priceIcon.SafeGetSceneObject().SafeSetActive(isMoney);
        balance.SafeSetActive(isMoney && Owner.IsActive);
        priceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(item.MoneyType);
        switch (box.ChestType)
        {
            case ChestType.RarityChest:
                unlockPriceText.Write(isMoney ? item.cost.ToString(CultureInfo.InvariantCulture) : localeService.GetString("ids_free"));
                break;
            case ChestType.PremiumChest:
                var product = storeService.GetProductInfo(ProductId);
                unlockPriceText.Write(product.Available ? product.PriceString : localeService.GetString("ids_not_available"));
                break;
            default:
                StartRoutine(WaitForVideo());
                break;
        }
    }

    private IEnumerator WaitForVideo()
    {
        while (!advertisementService.IsVideoAdReady(AdvertisementType.OpeningChest))
        {
            unlockPriceText.Write(localeService.GetString("ids_try_later"));
            yield return Wait.RealSeconds(1);
        }
        unlockPriceText.Write(localeService.GetString("ids_watch_ad"));
    }
}
