using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Economy;

/// <summary>
/// Gives what each product of the store contains. The store calls this in the step that books the purchase, which may be at a later start, when
/// no screen is open. So nothing here may need a screen.
/// </summary>
internal sealed class ProductGoods(IapProductsSettings products, OffersSettings offers, IPlayerDataService player)
{
    private static UserRecord User => UserDBManager.user.Current;

    /// <summary>False when the player has the product already and a second one would be of no use.</summary>
    /// <param name="productId">As the store knows it.</param>
    /// <param name="purpose">See <see cref="Give"/>.</param>
    public bool CanBeHad(string productId, string purpose)
    {
        if (FindOffer(productId) is { } offer)
            return !offer.disposable || !offers.IsOfferBought(offer);
        if (productId == products.vipSubscription.ProductID)
            return !User.vipStatus;
        if (productId == products.primePack.ProductID)
            return !User.primeBought;
        if (productId == products.season_premium.ProductID)
            return !User.season_vip_status;
        if (productId == products.season_premium_plus.ProductID)
            return SeasonRewards.IsLargePassOfUse;
        if (FindItem(productId).Item is { } counter && FindCounted(purpose) is { } weapon)
            return !weapon.PurchasedStatTracksIDs.Contains(counter.id);
        return purpose.Length > 0 || FindItem(productId) is not ({ } item, _) || !Belongings.IsDuplicate(item);
    }

    /// <param name="productId">As the store knows it.</param>
    /// <param name="purpose">
    /// What the buyer wants it for: for a counter of kills the id of the weapon's record. Empty for all other products.
    /// </param>
    /// <returns>False for what this version of the game doesn't know.</returns>
    public bool Give(string productId, string purpose)
    {
        if (FindOffer(productId) is { } offer)
            GiveOffer(offer);
        else if (productId == products.vipSubscription.ProductID)
            GiveVip();
        else if (productId == products.primePack.ProductID)
            // Only noted here: the lobby unpacks it, which takes a while.
            User.primeBought = true;
        else if (productId == products.doubleArmor.ProductID)
            User.StartDoubleArmorBooster(TimeSpan.FromSeconds(products.doubleArmor.armorDuration), products.doubleArmor.bulletsCount);
        else if (productId == products.killScreenMedpack.ProductID)
            GiveMedkits(products.killScreenMedpack.pack);
        else if (productId == products.season_premium.ProductID)
            player.AddSeasonPremium();
        else if (productId == products.season_premium_plus.ProductID)
            GiveLargePass();
        else if (FindPack(productId) is { Money: not MoneyType.None } money)
            Belongings.Give(money);
        else if (FindItem(productId) is ({ } item, var count))
            GiveItem(item, count, purpose);
        else
            return false;
        User.Save();
        return true;
    }

    private void GiveOffer(OfferInfo offer)
    {
        foreach (var thing in offer.inventoryItems)
            if (DBManager.itemTable.GetRecordById<ItemRecord>(thing.ItemId) is { } item)
                Belongings.Give(item, thing.count);
        foreach (var (type, count) in offer.Money)
            player.AddCurrency(type, count);
        offers.AddBoughtOffer(offer);
        User.boughtOffers = offers.BoughtOffersJson;
    }

    private static void GiveVip()
    {
        (User.dayVIPStatus, User.vipStatus) = (User.currentDayForReward, true);
        UserDBManager.Tell(static () => App.Instance.Dispatch(NotificationType.OnVIPWasAdded));
    }

    /// <summary>Gives charges and the medkit itself, and puts it into its slot.</summary>
    private static void GiveMedkits(RewardPack pack)
    {
        var medkit = DBManager.consumableTable.First(one => one.idItemAmmo == pack.item?.id);
        var item = medkit.item!;
        Belongings.Give(item, pack.count);
        User.idMedKitSlot = medkit.id;
        UserDBManager.Tell(() => App.Instance.Dispatch(
            NotificationType.OnBuyInventoryItemInGame, BuyInventoryItemParams.Create([new BoughtItem { itemID = item.id, count = pack.count }])));
    }

    private void GiveLargePass()
    {
        player.AddSeasonPremium();
        player.AddSeasonPremiumPlus();
    }

    private void GiveItem(ItemRecord item, int count, string purpose)
    {
        if (FindCounted(purpose) is { } own)
        {
            own.equipStatTrackId = item.id;
            own.AddPurchasedStatTracks(item.id);
            return;
        }
        if (DBManager.chestTable.GetRecordByItemId(item.id) is { ChestType: ChestType.PremiumChest } box)
            // Open the case at once, since opening it later would cost the same again.
            CaseDraw.Open(box, products, count);
        else
            Belongings.Give(item, count);
    }

    /// <summary>The player's weapon that a counter was bought for.</summary>
    private static UserWeaponRecord? FindCounted(string purpose) =>
        int.TryParse(purpose, CultureInfo.InvariantCulture, out var weapon) ? UserDBManager.userWeapons.GetRecordByWeaponId(weapon) : null;

    private OfferInfo? FindOffer(string productId) => offers.Offers.FirstOrDefault(offer => offer.ProductID == productId);

    private RewardPack? FindPack(string productId) => products.GetAllProducts.Find(product => product.ProductID == productId)?.pack;

    private (ItemRecord? Item, int Count) FindItem(string productId) =>
        FindPack(productId) is { } pack ? (pack.Record, pack.count) : default;
}
