/*
 * Answers whether the player can pay and, if not, offers a way to get what is missing.
 * IsEnoughResources compares the balance with the cost; ShowResourceAlert works out the gap and
 * asks FindResourceItems for a chain of at most two offers, the wanted exchange first and the gold
 * pack that pays for it last. When the player agrees, PurchaseResources buys the chain from its
 * end and then calls back. The chain's order matters to the alert and to the buying alike.
 */
using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Players;

// Money, and how the player gets what is missing for a purchase.
public sealed partial class PlayerDataService
{
    public int SoftCurrency => User.softCurrency;

    public int HardCurrency => User.goldCurrency;

    public int KeysCurrency => User.keysCurrency;

    public void AddCurrency(MoneyType type, int count) => UserDBManager.user.AddCurrency(type, count, true);

    public void RemoveCurrency(MoneyType type, int count) => UserDBManager.user.RemoveCurrency(type, count);

    /// <summary>
    /// The callback is used only with showAlert: at once when the money is there, otherwise after
    /// the purchases have succeeded. It is not called when the player declines or a purchase fails,
    /// so callers must not wait for a false.
    /// </summary>
    public bool IsEnoughResources(MoneyType type, int cost, bool showAlert, Action<bool>? callback = null)
    {
        var isCurrency = type is MoneyType.SoftCurrency or MoneyType.HardCurrency or MoneyType.KeysCurrency;
        // Something of type None is free. A type that is neither None nor one of the three
        // currencies is never enough.
        if (type == MoneyType.None || (isCurrency && UserDBManager.user.GetResourceCountByType(type) >= cost))
        {
            if (showAlert)
                callback?.Invoke(true);
            return true;
        }

        if (showAlert)
            ShowResourceAlert(type, cost, callback);
        return false;
    }

    private void ShowResourceAlert(MoneyType type, int cost, Action<bool>? callback)
    {
        // Only the gap has to be covered: a cost of 500 with 320 in hand leaves 180.
        var missing = cost - UserDBManager.user.GetResourceCountByType(type);
        var chain = FindResourceItems(type, missing);
        var body = type switch
        {
            MoneyType.SoftCurrency => localeService.GetString("ids_enough_cash"),
            MoneyType.HardCurrency => localeService.GetString("ids_enough_gold"),
            MoneyType.KeysCurrency => localeService.GetString("ids_enough_keys"),
            _ => "resources",
        };
        if (chain.Count == 0)
        {
            // Nothing on offer covers the gap, so there is nothing to buy here.
            Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams
            {
                AlertType = AlertDialogType.Ok,
                Title = body,
                Body = localeService.GetString("ids_not_available"),
                PositiveButtonText = localeService.GetString("ids_alert_ok"),
            });
            return;
        }

        // The callback belongs to this alert alone: another request can't take or replace it.
        var isAnswered = false;
        // Shows the wanted offer, but the price of the chain's last one, since that is paid first.
        // The note names the gold pack when the exchange needs one.
        Dispatch(NotificationType.ShowResourceAlert, new ShowResourceAlertNotificationParams
        {
            Body = body,
            Price = GetPrice(chain[^1]),
            Payload = new object[] { cost, chain.ToArray(), missing },
            ProductItem = chain[0],
            Note = chain.Count > 1 ? localeService.Format("ids_enough_by_gold1", localeService.GetString("ids_product_" + chain[^1].productId)) : null,
            CloseDelegate = (result, _) =>
            {
                if (isAnswered || result == AlertCloseResult.Negative)
                    return;
                // Set before the routine starts, so a second answer can't buy the chain again.
                isAnswered = true;
                StartRoutine(PurchaseResources(type, cost, chain, callback));
            },
        });
    }

    /// <summary>What to buy to get this much more: an exchange, a gold pack, or both. Empty when nothing is enough.</summary>
    private List<ResourceProductSettings> FindResourceItems(MoneyType currency, int missing)
    {
        // Takes the first pack in list order that is large enough, so the order of the list
        // decides which one is offered.
        if (currency == MoneyType.HardCurrency)
            return productsSettings.goldItemsList.Find(product => product.pack.count >= missing) is { } pack ? [MakeOffer(pack)] : [];

        var exchanges = currency switch
        {
            MoneyType.SoftCurrency => ShopItemsData.GetItemsByCategorie(ShopItemCategories.Cash),
            MoneyType.KeysCurrency => ShopItemsData.GetItemsByCategorie(ShopItemCategories.Keys),
            _ => null,
        };
        if (exchanges?.Find(offer => offer.SellCount >= missing) is not { } exchange)
            return [];
        // The player's gold already pays for the exchange, so no pack is needed.
        if (HardCurrency >= exchange.BuyCount)
            return [exchange];

        // Say 180 cash is missing, the exchange gives 200 for 50 gold, and the player has 30: a
        // pack of at least 20 gold is looked for. The call goes no deeper, because the gold branch
        // returns directly. Without such a pack the exchange is useless and the chain is empty.
        var gold = FindResourceItems(MoneyType.HardCurrency, exchange.BuyCount - HardCurrency);
        return gold.Count > 0 ? [exchange, .. gold] : [];
    }

    /// <summary>
    /// Puts a store product into the form of an exchange. Its filled productId is what later marks
    /// it as paid for through the store.
    /// </summary>
    private static ResourceProductSettings MakeOffer(IAPProductSettings product) => new()
    {
        productId = product.ProductID,
        DisplayName = product.DisplayName,
        SellCurrency = product.pack.resource,
        SellCount = product.pack.count,
        Type = product.Type,
        Icon = product.Icon,
    };

    private ResourcePack GetPrice(ResourceProductSettings offer)
    {
        // An empty productId means an exchange paid in the game's own currency.
        if (offer.productId.Length == 0)
            return new ResourcePack { type = offer.BuyCurrency, count = offer.BuyCount };

        var product = storeService.GetProductInfo(offer.productId);
        // A product that is unknown, unavailable or without a price text shows the "not available"
        // text instead of a price.
        return new ResourcePack { price = product is { Available: true, PriceString: { } price } ? price : localeService.GetString("ids_not_available") };
    }

    /// <summary>Buys from the end of the chain, so that the gold is there when the exchange takes it.</summary>
    private IEnumerator PurchaseResources(MoneyType type, int cost, List<ResourceProductSettings> itemsToBuy, Action<bool>? callback)
    {
        for (var i = itemsToBuy.Count - 1; i >= 0; i--)
        {
            var item = itemsToBuy[i];
            if (item.productId.Length == 0)
            {
                // The gold may have gone elsewhere since the alert was shown.
                if (!Purchase.Of(item, this).TryBuy())
                    yield break;
                continue;
            }

            // Null means the store hasn't answered yet. The routine yields until one of the two
            // callbacks sets a result.
            bool? isBought = null;
            storeService.BuyProduct(item.productId, _ => isBought = true, _ => isBought = false);
            while (isBought == null)
                yield return null;
            // A failed purchase ends the chain, but what was bought before it stays with the
            // player.
            if (isBought == false)
                yield break;
        }

        // Checked again because the balance may have changed during the purchases; without an
        // alert, so that no new offer opens.
        if (IsEnoughResources(type, cost, false))
            callback?.Invoke(true);
    }
}
