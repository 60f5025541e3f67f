using System.Collections;
using Sixfold.Game.Data;

namespace Sixfold.Game.Boot;

/// <summary>Gives a new player what everybody starts with, once.</summary>
internal sealed class FirstItems
{
    public bool IsLoaded { get; private set; }

    public IEnumerator LoadDefaultItemsToUser()
    {
        IsLoaded = false;
        var user = UserDBManager.user.Current;
        if (user.firstInitDone)
        {
            yield return null;
            IsLoaded = true;
            yield break;
        }
        while (PlayerStartedItems.loadingProgress < 1)
            yield return null;
        // All in one step: if the program is stopped in the middle, the player gets everything next time, and nothing twice.
        UserDBManager.SaveTogether(() =>
        {
            AddFirstItems(PlayerStartedItems.Instance, user);
            user.firstInitDone = true;
            user.Save();
        });
        UserDBManager.KeepGoodCopy();
        IsLoaded = true;
    }

    /// <summary>
    /// Puts the slots of the profile right: a player doesn't go into a fight with things that aren't owned, or without what everybody
    /// starts with. That can happen to profiles from before a thing had a slot, and when a weapon was taken away.
    /// </summary>
    public static void MendSlots()
    {
        var user = UserDBManager.user.Current;
        for (var weaponClass = WeaponClass.AssaultRifle; weaponClass < WeaponClass.Count; weaponClass++)
        {
            var held = GetSlot(weaponClass, user);
            if (held != 0 && DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(held) is { } level && UserDBManager.userInventory.HasItem(level.idItem))
                continue;

            var first = PlayerStartedItems.Instance.GetWeapons.Select(FindLevel).FirstOrDefault(first => first?.weaponRecord?.WeaponClass == weaponClass)?.id ?? 0;
            if (first == held)
                continue;
            SetSlot(weaponClass, user, first);
            user.Save();
        }
    }

    private static void AddFirstItems(PlayerStartedItems items, UserRecord user)
    {
        UserDBManager.user.AddRating(items.GetRating);

        var onPlayerCurrencyChanged = UserTable.onPlayerCurrencyChanged;
        UserTable.onPlayerCurrencyChanged = null;
        foreach (var pack in items.GetResources)
            UserDBManager.user.AddCurrency(pack.type, pack.count, true);
        UserTable.onPlayerCurrencyChanged = onPlayerCurrencyChanged;

        foreach (var equip in items.GetWeapons)
            AddWeapon(equip, user);

        if (items.GetDefaultGlovesItem is { } gloves && DBManager.skinTable.GetRecordByItemId(gloves.id) is { } skin)
        {
            UserDBManager.userInventory.AddItem(gloves.id, 1, false);
            user.SetIdSkinBySlot(SkinClass.Gloves, skin.id);
        }
        foreach (var pack in items.GetItems)
            if (pack.item is { } item)
                UserDBManager.userInventory.AddItem(item.id, pack.count, false);

        if (AddConsumable(items.GetDefaultMedKit) is { } medKit)
            user.idMedKitSlot = medKit;
        if (AddConsumable(items.GetDefaultAdrenalin) is { } adrenaline)
            user.idAdrenalineSlot = adrenaline;
    }

    private static void AddWeapon(DefaultWeaponEquip equip, UserRecord user)
    {
        if (FindLevel(equip) is not { weaponRecord: { } record } level)
            return;
        SetSlot(record.WeaponClass == WeaponClass.Grenade ? WeaponClass.Grenade : equip.weaponClass, user, level.id);

        UserDBManager.userWeapons.CustomizeWeapon(record.id, 0, true);
        if (DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(record.id) is not { } skin)
            return;
        UserDBManager.userInventory.AddItem(skin.itemId, 1, false);
        if (UserDBManager.userWeapons.GetRecordByWeaponId(record.id) is not { } owned)
            return;
        owned.skinId = skin.id;
        owned.Save();
    }

    private static WeaponUpgradeRecord? FindLevel(DefaultWeaponEquip equip) =>
        equip.weapon is { } weapon ? DBManager.weaponUpgradeTable.GetRecordByItemId(weapon.item.id) : null;

    private static int GetSlot(WeaponClass weaponClass, UserRecord user) =>
        weaponClass == WeaponClass.Grenade ? user.GetIdWeaponGrenadeBySlot(0) : user.GetIdWeaponUpgradeBySlot((int)weaponClass);

    private static void SetSlot(WeaponClass weaponClass, UserRecord user, int level)
    {
        if (weaponClass == WeaponClass.Grenade)
            user.SetIdWeaponGrenadeBySlot(0, level, false);
        else
            user.SetIdWeaponUpgradeBySlot((int)weaponClass, level, false);
    }

    /// <summary>Adds the thing and its charges; the id for its slot, or null when the catalogue lacks it.</summary>
    private static int? AddConsumable(ItemPack? pack)
    {
        if (pack?.item is not { } item || DBManager.consumableTable.GetRecordByItemId(item.id) is not { } consumable)
            return null;
        UserDBManager.userInventory.AddItem(consumable.idItem, 1, false);
        UserDBManager.userInventory.AddItem(consumable.idItemAmmo, pack.count, false);
        return consumable.id;
    }
}
