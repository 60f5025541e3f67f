/*
 * Carries out the clicks on a card: buying, equipping, inspecting and opening the levels. The main
 * button runs through a chain of cases whose first match decides. Purchases with game money go
 * through Purchase and products through the store service; for the item itself both end in
 * OnBought, which equips it and then refreshes the card. Callbacks notify through App.Instance,
 * because the card may no longer exist when they run.
 */
using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

public abstract partial class ArsenalItem
{
    /// <summary>Buys what the player lacks, and equips what the player owns. In a match it buys a charge.</summary>
    public void OnBuyEquipClick()
    {
        if (ItemRecord is not { } item)
            return;
        // The order matters. In a match a charge is bought even if the item is owned, which would
        // otherwise equip it. A store product comes before the rank check, so the required rank
        // doesn't hold it back.
        if (is_ingame && Belongings.ChargesOf(item) is { } charge)
            BuyCharge(charge);
        else if (IsOwned)
            Equip();
        else if (iap_data is { } product)
            BuyProduct(item, product);
        else if (playerDataService.Rank < item.requiredRank)
            RefuseForRank(item.requiredRank);
        else
            Buy(item);
    }

    /// <summary>Asks how many charges the player wants.</summary>
    public void OnBuyConsumableClick()
    {
        if (ItemRecord is { } item && Belongings.ChargesOf(item) is { } charge)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.BuyItemsDialog, ViewCreationOptions.None, charge.id));
    }

    public void OnInspectClick()
    {
        if (!EnableInspect || ItemRecord is not { isHidden: false } item)
            return;
        UISoundType.InspectArsenalItem.Play();
        HideScreens();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.InspectDialog, ViewCreationOptions.NoShroud, new object[] { item.id, ListedItems() }));
    }

    public void OnUpgradeClick()
    {
        // The id is passed by value, so the dialog opens for the item that was clicked even if the
        // card shows another one by the end of the frame.
        if (EnableUpgrade && ItemRecord is { } item)
            StartRoutine(OpenLevels(item.id));
    }

    private IEnumerator OpenLevels(int item)
    {
        UISoundType.DefaultButtonClick.Play();
        yield return Wait.FrameEnd;
        HideScreens();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.UpgradeDialog, ViewCreationOptions.NoShroud, item));
    }

    private void HideScreens()
    {
        Dispatch(NotificationType.HideAllScreens);
        Dispatch(NotificationType.HideAllWidgets);
    }

    /// <summary>What stands in the same list, which holds groups with a container each.</summary>
    private int[] ListedItems()
    {
        // Three steps up lead from the card over its container and group to the list. If one of
        // these parents is missing, the card itself is the whole list. Hidden items are left out.
        var list = Transform.Parent?.Parent?.Parent?.Owner;
        return [.. from card in list?.GetAllInChildren<ArsenalItem>() ?? [this] where card.ItemRecord is { isHidden: false } select card.ItemRecord!.id];
    }

    private void Equip()
    {
        UpdateLobbyEquip();
        EquipItem();
        OnArsenalOnClickSuccess(isResetToggle: false);
    }

    private void Buy(ItemRecord item)
    {
        // When the purchase starts, the rest is left to OnBought; a refusal is reported right
        // here.
        if (Purchase.OfFirst(item).Start(playerDataService, () => OnBought(item)))
            return;
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ArsenalOnClickFailed);
    }

    private void BuyProduct(ItemRecord item, Services.IProductData product)
    {
        UISoundType.DefaultButtonClick.Play();
        storeService.Offer(product.ProductId, () => OnBought(item), () => App.Instance.Dispatch(NotificationType.ArsenalOnClickFailed));
    }

    private void BuyCharge(ItemRecord charge)
    {
        // A refused charge only makes the click sound; unlike Buy, it sends no
        // ArsenalOnClickFailed.
        if (!Purchase.Of(charge).Start(playerDataService, OnChargeBought))
            UISoundType.DefaultButtonClick.Play();
    }

    private void OnChargeBought()
    {
        App.Instance.Dispatch(NotificationType.OnBuyInventoryItemInGame);
        App.Instance.Dispatch(NotificationType.UpdateMoneyInfo);
    }

    /// <summary>
    /// Equips what was bought. A purchase may have waited for money, so by now the card may be gone or show something else.
    /// </summary>
    private void OnBought(ItemRecord item)
    {
        // Uses the item captured at the click and not ItemRecord, and comes before the checks on
        // the card, so the purchase is equipped even when the card is gone.
        Equipment.Wear(item, net_service);
        // A card can suppress the confirmation only while it exists; once it is gone, the alert is
        // shown regardless.
        if (!notShowBuyConfirmation || !this.Exists())
            App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Bought(localeService, "ids_arsenal", item));
        if (!this.Exists() || ItemRecord != item)
            return;
        OnArsenalOnClickSuccess(isResetToggle: false);
        UpdateItemInfo();
        OnItemBuyed?.Invoke();
    }

    private void RefuseForRank(int rank)
    {
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.RankRequired(localeService, rank));
        Dispatch(NotificationType.ArsenalOnClickFailed);
    }
}
