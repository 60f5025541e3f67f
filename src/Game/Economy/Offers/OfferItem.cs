/*
 * Fills the card of one offer and carries its purchase through. Show comes first: it stores the
 * offer, builds the pictures and writes the price, which is written again when the store reports
 * its products. A click opens the case or hands the purchase to IStoreService, whose callback
 * sends the goods flying, takes the card out of its carousel, and only then tells the other views
 * and shows the alert.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The whole card of an offer: all that is in it, and the button that buys it.</summary>
public sealed class OfferItem : DIBehaviour
{
    public Label? title, price;

    /// <summary>Gets a picture for each thing in the offer.</summary>
    public RectTransform? things;

    public OfferThing? thingPrefab, moneyPrefab;

    /// <summary>Its own page, in a carousel.</summary>
    public ScrollPageItem? spi;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IStoreService storeService = null!;

    public OfferInfo? offerInfo { get; private set; }

    /// <summary>The carousel that the card lies in; null where it is shown alone.</summary>
    public ScrollPageController? spc { get; set; }

    public IProductData? IAPData { get; private set; }

    /// <summary>An offer with a case isn't sold here: it leads to the case.</summary>
    private ChestRecord? chestRecord =>
        offerInfo?.inventoryItems.Find(one => FindItem(one) is { ItemType: DBItemType.Chest }) is { } chest ? DBManager.chestTable.GetRecordByItemId(chest.ItemId) : null;

    public void Show(OfferInfo offer)
    {
        offerInfo = offer;
        title.Write(localeService.GetProductName(offer.ProductID, offer.offerID));
        // Old pictures go first, so that a second Show doesn't add to them.
        things?.DestroyChildren();
        foreach (var one in offer.inventoryItems)
            if (FindItem(one) is { } item)
                thingPrefab?.Copy(things).Show(item, one.count);
        foreach (var (type, count) in offer.Money)
            moneyPrefab?.Copy(things).Show(type, count);
        CheckIAPProducts();
    }

    public void OnBuyClick()
    {
        UISoundType.DefaultButtonClick.Play();
        // The case is checked before the purchase, so an offer that leads to one doesn't reach the
        // store from here. The callback is given the offer, so it needn't read it from the card
        // later.
        if (chestRecord is { } chest)
            new CaseOpeningData(chest.id).Show(hidesDialogs: true);
        else if (offerInfo is { } offer)
            storeService.Offer(offer.ProductID, () => OnProductBuyComplete(offer));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => CheckIAPProducts());
    }

    private static ItemRecord? FindItem(InventoryOfferItem one) => DBManager.itemTable.GetRecordById<ItemRecord>(one.ItemId);

    private void CheckIAPProducts()
    {
        // The store can report its products before Show has run, when there is no offer to price
        // yet.
        if (offerInfo is null)
            return;
        IAPData = storeService.GetProductInfo(offerInfo.ProductID);
        // A case wins over the store's answer: the label invites to inspect it even when the
        // product isn't available.
        price.Write(
            chestRecord is not null ? localeService.GetString("ids_inspect")
            : IAPData.Available ? IAPData.PriceString
            : localeService.GetString("ids_not_available"));
    }

    /// <summary>The goods fly to where they live; the card may be gone by now.</summary>
    private void OnProductBuyComplete(OfferInfo offer)
    {
        // Null makes MoneyFlight use the counters' own start.
        var from = this.Exists() ? Transform : null;
        foreach (var item in offer.inventoryItems.Select(FindItem).OfType<ItemRecord>())
            App.Instance.Dispatch(NotificationType.StartFlyItem, new NotificationParams(new object[] { item.id, 1 }));
        foreach (var (type, count) in offer.Money)
            MoneyFlight.Start(type, count, from);
        if (this.Exists())
        {
            if (spi is not null)
                spc?.RemoveItemFromList(spi);
            Owner.Destroy();
        }
        // Sent after the page has left the carousel, since OffersScreen may close itself on this,
        // and through App.Instance, which doesn't depend on the card.
        App.Instance.Dispatch(NotificationType.OnBuyDefaultOffer, new NotificationParams(offer));
        App.Instance.Dispatch(NotificationType.ShowAlert, TellOf(offer));
    }

    /// <summary>Shows the first thing in the offer, and names all.</summary>
    private ShowAlertNotificationParams TellOf(OfferInfo offer)
    {
        // Entries whose item isn't in the table are dropped, so Item can't be null further down.
        var things = offer.inventoryItems.Select(static one => (Item: FindItem(one), Count: one.count)).Where(static one => one.Item is not null).ToList();
        var money = offer.Money.ToList();
        var notice = things.Count > 0 ? ShowAlertNotificationParams.Bought(localeService, "ids_shop", things[0].Item!) : ShowAlertNotificationParams.Notice(localeService, "ids_shop", "ids_buy_complete");
        // An offer of money alone shows the picture and colour of its first currency, as there is
        // no item to show.
        if (things.Count == 0 && money.Count > 0)
            (notice.Picture, notice.PictureLight) = (ResourcesConfigs.Instance.GetPictureByType(money[0].Type), ResourcesConfigs.Instance.GetColorByType(money[0].Type));
        notice.Tip = string.Join(", ", things.Select(one => Name(RewardPacks.NameOf(one.Item!, localeService), one.Count))
            .Concat(money.Select(one => Name(RewardPacks.NameOf(RewardPacks.OfMoney(one.Type, one.Count), localeService), one.Count))));
        return notice;

        // Count 3 gives "name x3", count 1 the bare name.
        static string Name(string name, int count) => count > 1 ? string.Create(CultureInfo.InvariantCulture, $"{name} x{count}") : name;
    }
}
