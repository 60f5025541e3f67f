using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// Gives a player's character what its match record says: a weapon for each class and a kind of grenade. It follows the record, so a weapon
/// bought in a match appears in the character's hand on every client.
/// </summary>
public sealed class CharacterLoadout : DIPhotonPoolableBehaviour
{
    /// <summary>What everyone throws in the first battle, by its weapon upgrade.</summary>
    private const int TutorialGrenade = 6;

    /// <summary>
    /// Seconds after the last news of the record. Every change makes new objects, so the weapons change once, however often the record comes.
    /// </summary>
    private const float PauseBeforeChange = 0.3f;

    [Inject] private readonly IGameService gameService = null!;

    private Inventory? inventory;

    /// <summary>The character has everything that the record names.</summary>
    public bool IsLoaded { get; private set; }

    private PlayerGameInfo? Record => Get<UserInfoTraker>()?.PlayerGameInfo;

    /// <summary>The first weapon comes into the character's hand.</summary>
    public void LoadWeapons()
    {
        if (inventory is null || Record is not { } record)
            return;
        var loadout = inventory.DefaultLoadout;
        foreach (var id in record.idWeaponUpgrades)
            if (FindWeapon(id) is { } weapon)
                Give(weapon, loadout, takesInHand: loadout.Count == 0);
        inventory.DefaultLoadout = loadout;
    }

    /// <summary>
    /// Call it after <see cref="LoadWeapons"/>. How many grenades there are is known from the player's profile, not from the match.
    /// </summary>
    public void LoadGrenades()
    {
        IsLoaded = true;
        if (inventory is null || Record is not { } record)
            return;
        var id = View is { IsOwnedByLocalPlayer: true } && UserDBManager.WasInited && !UserDBManager.user.Current.isBattleTutorialFinished
            ? TutorialGrenade
            : record.idWeaponGrenadeUpgrades.FirstOrDefault();
        if (FindWeapon(id) is not { } weapon || inventory.AddWeapon(weapon) is not { } item)
            return;
        var loadout = inventory.DefaultLoadout;
        Pickup(loadout, item.Type, 1, takesInHand: false);
        if (item.Type.Ammunition is { } charges)
            Pickup(loadout, charges, float.PositiveInfinity, takesInHand: false);
        inventory.DefaultLoadout = loadout;
    }

    /// <summary>Replaces the weapon of the same class, also in hand. Does nothing when the character has this weapon already.</summary>
    public void CheckExchangeWeapon(int idWeaponUpgrade)
    {
        if (!IsLoaded || !IsObjectActive || inventory is null || FindWeapon(idWeaponUpgrade) is not { } weapon)
            return;
        var loadout = inventory.DefaultLoadout;
        var (takesInHand, type, chosen) = (true, ItemType.Of(weapon.weaponRecord!.WeaponClass), inventory.Chosen);
        var old = inventory.GetItem(0, type);
        if (old is not null)
        {
            if (old.Get<WeaponSettings>()?.WeaponUpgradeRecord?.id == idWeaponUpgrade)
                return;
            takesInHand = (inventory.Held ?? chosen) == old;
            loadout.RemoveAll(entry => entry.Type == old.Type || entry.Type == old.Type.Ammunition);
            inventory.DropItem(old);
        }
        Give(weapon, loadout, takesInHand);
        inventory.DefaultLoadout = loadout;
        // The new weapon also takes the old one's place as the player's choice; if the player had chosen another weapon, that stays.
        if (old is not null)
            inventory.Chosen = chosen == old ? inventory.GetItem(0, type) : chosen;
    }

    /// <summary>Bound to the respawner: the next life begins with what the player has by now.</summary>
    public void OnLocalPlayerRespawn()
    {
        CheckAll();
        inventory?.Held?.Get<WeaponFX>()?.ResetToDefault();
        Dispatch(NotificationType.OnPlayerRespawn);
    }

    public override void PoolDispose()
    {
        IsLoaded = false;
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        inventory = Get<Inventory>();
        Subscribe(NotificationType.OnPlayerGameInfoUpdate, OnPlayerGameInfoUpdate);
        if (View is { IsOwnedByLocalPlayer: true })
            Subscribe(NotificationType.OnBuyInventoryItemInGame, OnBuyInventoryItemInGame);
    }

    /// <summary>Null for an empty slot and for a weapon that the catalogue lacks.</summary>
    private static WeaponUpgradeRecord? FindWeapon(int id) =>
        id > 0 && DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(id) is { weaponRecord: not null } weapon ? weapon : null;

    private void CheckAll()
    {
        foreach (var id in Record?.idWeaponUpgrades.ToArray() ?? [])
            CheckExchangeWeapon(id);
    }

    private void Give(WeaponUpgradeRecord weapon, List<ItemAmount> loadout, bool takesInHand)
    {
        if (inventory!.AddWeapon(weapon) is not { } item)
            return;
        Decorate(item, weapon);
        if (item.Action is ShootableWeapon && item.Type.Ammunition is { } rounds)
            Pickup(loadout, rounds, weapon.clipSize * weapon.clipCount, takesInHand: false);
        Pickup(loadout, item.Type, 1, takesInHand);
    }

    /// <summary>Players see on their own weapon what they chose last; others see what the match record says.</summary>
    private void Decorate(Item item, WeaponUpgradeRecord weapon)
    {
        var isOwn = View is { IsOwnedByLocalPlayer: true } && UserDBManager.WasInited;
        var skin = isOwn
            ? UserDBManager.userWeapons.GetRecordByWeaponId(weapon.idWeapon)?.skinId
            : Record?.weaponsSkinsDict.GetValueOrDefault(weapon.idWeapon);
        item.Paint(skin ?? 0);
        if (!isOwn)
        {
            item.HangCharm(Record?.weaponsCharmsDict.GetValueOrDefault(weapon.id) ?? 0);
            return;
        }
        (item.Get<WeaponCustomize>() ?? item.Owner.Add<WeaponCustomize>()).Init(weapon);
        WeaponFX.PutOn(item, weapon.weaponRecord);
    }

    private void Pickup(List<ItemAmount> loadout, ItemType type, float count, bool takesInHand)
    {
        inventory!.PickupItemType(type, count, -1, immediate: false, takesInHand);
        loadout.Add(new ItemAmount(type, count));
    }

    private void OnPlayerGameInfoUpdate(NotificationType type, NotificationParams? data)
    {
        if (data is PlayerGameInfoUpdateNotificationParams { playerGameInfo: { } updated } && updated.id == Record?.id)
        {
            CancelCalls(CheckAll);
            CallLater(CheckAll, PauseBeforeChange);
        }
    }

    private void OnBuyInventoryItemInGame(NotificationType type, NotificationParams? data)
    {
        if (data is not BuyInventoryItemParams { BoughtItems: { } bought } || Record is not { } record)
            return;
        foreach (var item in bought)
        {
            if (DBManager.weaponTable.GetRecordByItemId(item.itemID) is not { } weapon || FindWeapon(weapon.id) is null)
                continue;
            var slot = weapon.idWeaponClass;
            UserDBManager.user.Current.SetIdWeaponUpgradeBySlot(slot, weapon.id, saveOnDisk: true);
            while (record.idWeaponUpgrades.Count <= slot)
                record.idWeaponUpgrades.Add(0);
            record.idWeaponUpgrades[slot] = weapon.id;
            record.weaponsCharmsDict[weapon.id] = UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.charmId ?? 0;
        }
        gameService.gameMode?.SyncGameInfo(record);
        CheckAll();
    }
}
