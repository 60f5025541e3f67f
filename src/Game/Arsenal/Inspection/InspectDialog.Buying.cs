using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <content>What can be done with the thing: buying it, and once the player owns it, customising it.</content>
public sealed partial class InspectDialog
{
    /// <summary>Buys. Its face is that of the game's money, or that of the store.</summary>
    public SceneObject? equipButton;

    public SceneObject? equipButtonObj, premEquipButtonObj;
    public Label? priceText, inappPriceText;
    public Image? priceIcon;

    /// <summary>A higher rank opens it.</summary>
    public SceneObject? lockObject;

    public Image? lockRankIcon;

    /// <summary>Marks what is sold for real money.</summary>
    public SceneObject? laurels;

    public SceneObject? customiseButton, upgradeButton;

    /// <summary>A level can be bought.</summary>
    public SceneObject? newUpgradeNotify;

    public Button? statTrackButton;

    /// <summary>Drawn anew after a purchase.</summary>
    public ArsenalItem? currentItem;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly INetService netService = null!;

    private IProductData? IAPData;

    public void OnBuyEquipClick()
    {
        if (itemRecord is not { } item || UserDBManager.userInventory.HasItem(item.id))
            return;
        UISoundType.DefaultButtonClick.Play();
        if (IAPData is { } product)
            storeService.Offer(product.ProductId, () => OnBought(item), () => App.Instance.Dispatch(NotificationType.ArsenalOnClickFailed));
        else if (playerDataService.Rank < item.requiredRank)
        {
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.RankRequired(localeService, item.requiredRank));
            Dispatch(NotificationType.ArsenalOnClickFailed);
        }
        else if (!Purchase.OfFirst(item).Start(playerDataService, () => OnBought(item)))
            Dispatch(NotificationType.ArsenalOnClickFailed);
    }

    private void DrawOffer(ItemRecord item)
    {
        var weapon = weaponUpgradeRecord?.weaponRecord;
        var isOwned = UserDBManager.userInventory.HasItem(item.id);
        IAPData = ItemProducts.Find(item, productsData, storeService);
        laurels.SafeSetActive(IAPData is not null);
        equipButton.SafeSetActive(!isOwned);
        equipButtonObj.SafeSetActive(IAPData is null);
        premEquipButtonObj.SafeSetActive(IAPData is not null);
        inappPriceText.Write(IAPData is { Available: true } product ? product.PriceString : localeService.GetString("ids_not_available"));
        priceText.Write(item.Cost.ToString(CultureInfo.InvariantCulture));
        priceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(item.MoneyType);
        var isLocked = !isOwned && IAPData is null && playerDataService.Rank < item.requiredRank;
        lockObject.SafeSetActive(isLocked);
        if (isLocked)
            lockRankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(item.requiredRank);
        var levels = ItemLevels.Of(item.id)?.All;
        upgradeButton.SafeSetActive(isOwned && levels is { Count: > 1 });
        newUpgradeNotify.SafeSetActive(isOwned && levels?.Any(level => !UserDBManager.userInventory.HasItem(level.Item.id) && level.Item.requiredRank <= playerDataService.Rank) == true);
        customiseButton.SafeSetActive(weapon is { WeaponClass: not WeaponClass.Knife } and ({ defaultCharmItemId: > 0 } or { defaultCrosshairItemId: > 0 } or { defaultReticleItemId: > 0 }));
        statTrackButton?.Owner.SetActive(isOwned && weapon is { WeaponClass: not (WeaponClass.Knife or WeaponClass.Grenade) });
    }

    /// <summary>Equips what was bought. A purchase may have waited for money, so by now the dialog may show something else.</summary>
    private void OnBought(ItemRecord item)
    {
        Equipment.Wear(item, netService);
        App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Bought(localeService, "ids_arsenal", item));
        if (!this.Exists() || itemRecord != item)
            return;
        InitWithData(null);
        if (currentItem.Exists())
            currentItem.Redraw();
    }
}
