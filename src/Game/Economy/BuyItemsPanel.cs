/*
 * Lets the player choose how many of one item to buy and pays for them in one purchase.
 * InitWithData sets the item, the two count buttons go through Choose, and Refresh redraws the
 * count, price, stock and button from the current state. The purchase may finish after the panel
 * is gone, so its callbacks carry their own item and count.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells several of an item that is used up.</summary>
public sealed class BuyItemsPanel : BaseViewController
{
    public Label? countText, costText, itemName, haveCountText;
    public Image? resourcesIcon, itemIcon, buttonImage;

    /// <summary>The look of the button when the money is there, and when it isn't.</summary>
    public Sprite? normalSprite, notEnoughSprite;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private ItemRecord? item;
    private int currentCount = 1;

    /// <param name="data">The item's id.</param>
    public override void InitWithData(object? data)
    {
        // Data that isn't the id of a known item leaves the item null, and Refresh and the buy
        // button then do nothing.
        if (data is not int id || DBManager.itemTable.GetRecordById<ItemRecord>(id) is not { } sold)
            return;
        item = sold;
        itemIcon?.Sprite = ItemPictures.Icon(sold);
        itemName.Write(localeService.GetItemName(sold));
        if (resourcesIcon is not null)
            (resourcesIcon.Sprite, resourcesIcon.Color) = (ResourcesConfigs.Instance.GetIconByType(sold.MoneyType), ResourcesConfigs.Instance.GetColorByType(sold.MoneyType));
        Refresh();
    }

    public void AddItem() => Choose(currentCount + 1);

    /// <summary>
    /// Stops at 1, so an empty purchase can't be chosen; AddItem has no upper limit.
    /// </summary>
    public void RemoveItem() => Choose(Math.Max(currentCount - 1, 1));

    public void OnBuyItemsClick()
    {
        if (item is not { } sold)
            return;
        // A copy, since the lambdas below may run later: what is given then matches the price
        // worked out now, even if the player has changed the count meanwhile.
        var count = currentCount;
        var purchase = new Purchase(sold.MoneyType, Total(sold, count), () => !sold.isHidden, () => Belongings.Give(sold, count)) { Goods = (sold, count) };
        // When Start returns true the panel stays open; otherwise it clicks and closes.
        if (purchase.Start(playerDataService, () => TellThatItIsBought(sold)))
            return;
        UISoundType.DefaultButtonClick.Play();
        Close();
    }

    public void Close() => CloseItself(instant: true);

    /// <summary>
    /// Multiplies as long and caps the result, so a big order can't wrap round to a negative price:
    /// 50000 times 50000 is 2500000000, which becomes 2147483647.
    /// </summary>
    private static int Total(ItemRecord sold, int count) => (int)Math.Min((long)sold.Cost * count, int.MaxValue);

    private void Choose(int count)
    {
        UISoundType.DefaultButtonClick.Play();
        currentCount = count;
        Refresh();
    }

    private void Refresh()
    {
        if (item is not { } sold)
            return;
        var total = Total(sold, currentCount);
        countText.Write(currentCount.ToString(CultureInfo.InvariantCulture));
        costText.Write(total.ToString(CultureInfo.InvariantCulture));
        haveCountText.Write(string.Create(CultureInfo.InvariantCulture, $"x{UserDBManager.userInventory.GetItemCount(sold.id)}"));
        buttonImage?.Sprite = playerDataService.IsEnoughResources(sold.MoneyType, total, false) ? normalSprite : notEnoughSprite;
    }

    /// <summary>Tells the player about the purchase, even if the panel is closed by now: it may have waited for money.</summary>
    private void TellThatItIsBought(ItemRecord sold)
    {
        // Only the redraw needs the panel; the notifications below go out without it.
        if (this.Exists())
            Refresh();
        App.Instance.Dispatch(NotificationType.OnBuyInventoryItemInGame);
        var notice = ShowAlertNotificationParams.Bought(localeService, "ids_arsenal", sold);
        notice.CloseDelegate = (result, _) =>
        {
            // Checked again because the alert is answered later, when the panel may be gone.
            if (result == AlertCloseResult.Positive && this.Exists())
                Close();
        };
        App.Instance.Dispatch(NotificationType.ShowAlert, notice);
    }
}
