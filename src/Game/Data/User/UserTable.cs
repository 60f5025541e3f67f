/*
 * Holds the single profile row and carries out changes to its money, rating, rank and league.
 * Current finds or makes that row and keeps it at hand until ClearRecords. A purchase runs from
 * BuyItem through TrySpentResources to AddItemToUser, inside one SaveTogether. AddRating and
 * RemoveRating change the rating, take a new rank where it calls for one and end in SaveRating.
 * The listeners sit in a static holder and are told through UserDBManager.Tell.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// The player's profile and what changes it: money, rating, league, purchases. Its events outlast the table, which is
/// built anew whenever the profile is replaced.
/// </summary>
public sealed class UserTable(bool checkRecordsHash) : WriteableDBTable(UserDBManager.database, "User", typeof(UserRecord), true, true, checkRecordsHash)
{
    internal const int PlayerRecordId = 1;

    /// <summary>
    /// The event properties return references into this holder, so += on one of them changes the
    /// field itself and not a copy.
    /// </summary>
    private static readonly PerWorld<Listeners> listeners = new(static () => new Listeners());

    private UserRecord? _currentUser;

    /// <summary>A purchase fails for want of this currency.</summary>
    public static ref Action? onNotEnoughSoftCurrency => ref listeners.Value.NotEnoughSoftCurrency;

    /// <inheritdoc cref="onNotEnoughSoftCurrency"/>
    public static ref Action? onNotEnoughHardCurrency => ref listeners.Value.NotEnoughHardCurrency;

    /// <inheritdoc cref="onNotEnoughSoftCurrency"/>
    public static ref Action? onNotEnoughKeysCurrency => ref listeners.Value.NotEnoughKeysCurrency;

    public static ref Action? onPlayerDataChanged => ref listeners.Value.PlayerDataChanged;

    public static ref Action<int>? onRatingUpdate => ref listeners.Value.RatingUpdate;

    public static ref Action<int>? onRankUpdate => ref listeners.Value.RankUpdate;

    public static ref Action<int>? onLigueUpdate => ref listeners.Value.LigueUpdate;

    /// <summary>Item, price, number.</summary>
    public static ref Action<int, int, int>? onPlayerAddItem => ref listeners.Value.PlayerAddItem;

    /// <summary>Currency, change (below 0 when spent), new balance.</summary>
    public static ref Action<MoneyType, int, int>? onPlayerCurrencyChanged => ref listeners.Value.PlayerCurrencyChanged;

    /// <summary>
    /// The first read looks the row up and, when there is none, makes and saves a new profile, so
    /// even a read can write.
    /// </summary>
    public UserRecord Current => _currentUser ??= GetRecordById<UserRecord>(PlayerRecordId) ?? MakeCurrent();

    /// <summary>An id of <see cref="PlayerRankTable"/>.</summary>
    public int Rank => Current.playerRank < PlayerRankTable.LastSharedRank ? Math.Max(Current.playerRank, 1)
        : Math.Max(DBManager.playerRankTable.GetRecordByRaiting(Current.playerRating)?.id ?? 0, PlayerRankTable.LastSharedRank);

    /// <summary>Corrects values that no profile may have.</summary>
    public void ApplyFirstInit()
    {
        var user = Current;
        // Only a profile that hasn't had its first setup gets its rank raised here.
        if (!user.firstInitDone && user.playerRank <= 0)
            user.playerRank = 1;
        user.softCurrency = Math.Max(user.softCurrency, 0);
        user.goldCurrency = Math.Max(user.goldCurrency, 0);
        user.Save();
    }

    /// <summary>0 for what is no currency.</summary>
    public int GetResourceCountByType(MoneyType type) => IsCurrency(type) ? Balance(type) : 0;

    /// <param name="count">Below 0 takes away.</param>
    public void AddCurrency(MoneyType type, int count, bool autoSave)
    {
        if (IsCurrency(type))
        {
            // More than fits would turn into a debt.
            ref var balance = ref Balance(type);
            // The sum is taken as a long and then cut to the range of int: 2,147,483,000 + 1,000
            // stops at 2,147,483,647.
            balance = (int)Math.Clamp((long)balance + count, int.MinValue, int.MaxValue);
        }

        if (autoSave)
            Current.Save();
        // Listeners get the change that was asked for, which can be larger than the real one when
        // the balance was cut.
        if (IsCurrency(type))
            Tell(onPlayerCurrencyChanged, type, count, Balance(type));
        TellChange();
    }

    /// <summary>The balance has no floor: check it first.</summary>
    public void RemoveCurrency(MoneyType type, int count)
    {
        // A count of 0 or less is ignored, because negating it would add money.
        if (count > 0)
            AddCurrency(type, -count, true);
    }

    /// <summary>Takes the cost, or tells that it isn't there.</summary>
    public bool TrySpentResources(MoneyType type, int cost)
    {
        // What has no price counts as paid, without touching a balance or telling anyone.
        if (type == MoneyType.None || cost <= 0)
            return true;
        // A type that is no currency has a balance of 0, so a cost above 0 fails here.
        if (GetResourceCountByType(type) >= cost)
        {
            RemoveCurrency(type, cost);
            return true;
        }

        switch (type)
        {
            case MoneyType.SoftCurrency:
                NotEnoughSoftCurrency();
                break;
            case MoneyType.HardCurrency:
                NotEnoughHardCurrency();
                break;
            case MoneyType.KeysCurrency:
                NotEnoughKeysCurrency();
                break;
        }

        return false;
    }

    public void NotEnoughSoftCurrency() => UserDBManager.Tell(onNotEnoughSoftCurrency);

    public void NotEnoughHardCurrency() => UserDBManager.Tell(onNotEnoughHardCurrency);

    public void NotEnoughKeysCurrency() => UserDBManager.Tell(onNotEnoughKeysCurrency);

    /// <summary>Gives an item, or the cash that it stands for. False when it isn't in the catalogue.</summary>
    public bool AddItemToUser(int itemId, int count)
    {
        if (FindItem(itemId) is not { } item)
            return false;

        // A count of 0 or less still gives one item.
        count = Math.Max(count, 1);
        // For this type cardCost is the cash in one item: two items of 500 add 1,000 soft
        // currency, and nothing goes into the inventory.
        if (item.ItemType == DBItemType.ConvertHardToSoftCurrency)
        {
            AddCurrency(MoneyType.SoftCurrency, count * item.cardCost, true);
            return true;
        }

        UserDBManager.userInventory.AddItem(itemId, count, false);
        TellChange();
        return true;
    }

    public bool TryAddItemToUser(int itemId, bool isZeroCost, int count) => AddItemToUser(itemId, count);

    /// <summary>Takes the money and gives the item, or does neither.</summary>
    public bool BuyItem(int itemId, int customCost, int customCardCost, MoneyType moneyType, int count)
    {
        // The item is looked up before any money moves, because after payment a missing item would
        // make AddItemToUser fail with the cost already taken.
        if (customCost < 0 || customCardCost < 0 || FindItem(itemId) == null)
            return false;

        var isBought = false;
        // The && puts payment first, so the item is given only when the money was there.
        // SaveTogether spans both steps, and the purchase is told after it returns.
        UserDBManager.SaveTogether(() => isBought = TrySpentResources(moneyType, customCost) && AddItemToUser(itemId, count));
        if (isBought)
            TellPurchase(itemId, customCost, count);
        return isBought;
    }

    /// <summary>Tells the listeners of a purchase that the caller has made itself.</summary>
    public void TellPurchase(int itemId, int cost, int count) => Tell(onPlayerAddItem, itemId, cost, count);

    public bool BuyItem(int itemId) => FindItem(itemId) is { } item && BuyItem(itemId, item.cost, item.cardCost, item.MoneyType, 1);

    public bool CanBuy(int itemId) => FindItem(itemId) is { isHidden: false };

    /// <summary>
    /// Once the rating reaches the next rank's threshold, the player gets the rank of that rating, and what it unlocks is marked as new.
    /// </summary>
    public void AddRating(int value)
    {
        var user = Current;
        user.playerRank = Math.Max(user.playerRank, 1);
        // Read before the rating changes: from LastSharedRank on, Rank follows from playerRating
        // and would already give the new rank.
        var before = Rank;
        user.playerRating = Math.Max(user.playerRating + value, 0);
        // The next rank's threshold only decides whether to look. TakeRankOfRating then goes by
        // the rating itself, so one large gain can pass several ranks. At the top there is no next
        // rank and nothing happens.
        if (FindRank(before + 1) is { } next && next.raiting <= user.playerRating)
        {
            TakeRankOfRating(user);
            foreach (var item in DBManager.itemTable.GetRecordsByRank(Rank).Where(item => !item.isHidden))
                OfferAsNew(user, item);
            Tell(onRankUpdate, Rank);
        }

        SaveRating(user);
    }

    /// <summary>Marks what the first rank unlocks as new, and nothing else.</summary>
    public void OfferFirstItems()
    {
        // Emptied first, so that items listed earlier don't stay. The assignment alone doesn't
        // save; each item added afterwards does.
        Current.NewUnlockedItems = [];
        foreach (var item in DBManager.itemTable.GetRecordsByRank(1).Where(item => !item.isHidden))
            OfferAsNew(Current, item);
    }

    public void RemoveRating(int value)
    {
        var user = Current;
        var before = Rank;
        user.playerRating = Math.Max(user.playerRating - value, 0);
        // The rank stays while the rating lies from minRaiting to raiting, both ends included, and
        // is looked up anew outside that span.
        if (FindRank(before) is { } rank && (user.playerRating < rank.minRaiting || user.playerRating > rank.raiting))
        {
            TakeRankOfRating(user);
            Tell(onRankUpdate, Rank);
        }

        SaveRating(user);
    }

    public void AddLigue(int value)
    {
        var user = Current;
        var before = LeaguesSettings.Instance.GetLeague(user.playerLigue).LigueScore;
        user.playerLigue = Math.Max(Math.Max(user.playerLigue, 0) + value, 0);
        var now = LeaguesSettings.Instance.GetLeague(user.playerLigue).LigueScore;
        // Climbing sets the flag and falling clears it, so a lost league isn't celebrated. Moving
        // within one league leaves an earlier flag standing.
        if (now != before)
            user.is_new_league = now > before;
        user.Save();
        Tell(onLigueUpdate, user.playerLigue);
        TellChange();
    }

    protected override void ClearRecords()
    {
        base.ClearRecords();
        // Without this, Current would go on returning a record that the table no longer holds.
        _currentUser = null;
    }

    private static ItemRecord? FindItem(int itemId) => DBManager.itemTable.GetRecordById<ItemRecord>(itemId);

    private static PlayerRankRecord? FindRank(int rank) => DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(rank);

    /// <summary>
    /// The stored rank stops at LastSharedRank, and Rank works out the higher ones from the rating.
    /// When no rank fits the rating, the present one stays.
    /// </summary>
    private static void TakeRankOfRating(UserRecord user) =>
        user.playerRank = Math.Min(DBManager.playerRankTable.GetRecordByRaiting(user.playerRating)?.id ?? user.playerRank, PlayerRankTable.LastSharedRank);

    /// <summary>
    /// The record is saved before the listeners hear of it, and they get the new total, not the
    /// change.
    /// </summary>
    private static void SaveRating(UserRecord user)
    {
        user.Save();
        Tell(onRatingUpdate, user.playerRating);
        TellChange();
    }

    /// <summary>Asks by ids: the catalogue's links may not stand yet when a profile is loaded.</summary>
    private static void OfferAsNew(UserRecord user, ItemRecord item)
    {
        // Weapon upgrades and armour are followed from the item to its upgrade, then to the weapon
        // or armour piece, and it is that piece's own item that is offered. Consumables and skins
        // are offered directly, even when owned. Other types are passed over.
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade:
                var weapon = DBManager.weaponUpgradeTable.GetRecordByItemId(item.id)?.idWeapon ?? 0;
                OfferUnlessOwned(user, DBManager.weaponTable.GetRecordById<WeaponRecord>(weapon)?.idItem);
                break;
            case DBItemType.Armor:
                var armor = DBManager.armorUpgradeTable.GetRecordByItemId(item.id)?.idArmor ?? 0;
                OfferUnlessOwned(user, DBManager.armorsTable.GetRecordById<ArmorRecord>(armor)?.idItem);
                break;
            case DBItemType.Consumable or DBItemType.Skin:
                user.AddNewUnlockedItem = item.id;
                break;
        }
    }

    private static void OfferUnlessOwned(UserRecord user, int? itemId)
    {
        // A null id means that the piece wasn't found, and nothing is offered. An item already
        // listed isn't added twice.
        if (itemId is { } id && !UserDBManager.userInventory.HasItem(id))
            user.AddNewUnlockedItem = id;
    }

    /// <summary>
    /// The fixed id is what lets GetRecordById find this row again later. The profileId is a random
    /// GUID written as 32 hex digits without dashes.
    /// </summary>
    private UserRecord MakeCurrent()
    {
        var user = MakeNewObject<UserRecord>(PlayerRecordId);
        user.profileId = Guid.NewGuid().ToString("N");
        user.tableCreateTime = DateTime.Now;
        user.Save();
        return user;
    }

    private static bool IsCurrency(MoneyType type) => type is MoneyType.SoftCurrency or MoneyType.HardCurrency or MoneyType.KeysCurrency;

    private static void TellChange() => UserDBManager.Tell(onPlayerDataChanged);

    /// <summary>
    /// UserDBManager.Tell takes an action without arguments, so the value is wrapped up with the
    /// listeners of this moment. With no listeners, null is passed on.
    /// </summary>
    private static void Tell(Action<int>? listeners, int value) => UserDBManager.Tell(listeners is null ? null : () => listeners(value));

    private static void Tell<T>(Action<T, int, int>? listeners, T first, int second, int third) =>
        UserDBManager.Tell(listeners is null ? null : () => listeners(first, second, third));

    /// <summary>
    /// Returns the field itself, so AddCurrency can change the balance in place. Anything but the
    /// three currencies throws, which is why callers ask IsCurrency first.
    /// </summary>
    private ref int Balance(MoneyType type)
    {
        switch (type)
        {
            case MoneyType.SoftCurrency:
                return ref Current.softCurrency;
            case MoneyType.HardCurrency:
                return ref Current.goldCurrency;
            case MoneyType.KeysCurrency:
                return ref Current.keysCurrency;
            default:
                throw new ArgumentOutOfRangeException(nameof(type), type, "There is no such currency.");
        }
    }

    /// <summary>
    /// These must be fields, since a property's value can't be returned by reference.
    /// </summary>
    private sealed class Listeners
    {
        public Action? NotEnoughSoftCurrency, NotEnoughHardCurrency, NotEnoughKeysCurrency, PlayerDataChanged;
        public Action<int>? RatingUpdate, RankUpdate, LigueUpdate;
        public Action<int, int, int>? PlayerAddItem;
        public Action<MoneyType, int, int>? PlayerCurrencyChanged;
    }
}
