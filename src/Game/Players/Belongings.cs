using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Players;

/// <summary>Gives the player things, whatever they come from.</summary>
internal static class Belongings
{
    /// <summary>The player can have only one of these. Others are used up, or bring charges with them.</summary>
    public static bool IsUnique(ItemRecord item) => item.ItemType switch
    {
        DBItemType.WeaponUpgrade => item.Weapon is not { WeaponClass: WeaponClass.Grenade },
        DBItemType.WeaponAccessories or DBItemType.Armor or DBItemType.Skin or DBItemType.WeaponSkin => true,
        _ => false,
    };

    /// <summary>The player has it and could do nothing with another one.</summary>
    public static bool IsDuplicate(ItemRecord item) => IsUnique(item) && UserDBManager.userInventory.HasItem(item.id);

    /// <summary>
    /// The player doesn't have everything that the offer holds: of what is used up, as many charges. What it holds of money alone is no news.
    /// </summary>
    public static bool HasNews(OfferInfo offer) => offer.inventoryItems.Count == 0
        || offer.inventoryItems.Exists(static one => DBManager.itemTable.GetRecordById<ItemRecord>(one.ItemId) is { } item && !IsDuplicate(item)
            && (ChargesOf(item) is not { } charges || UserDBManager.userInventory.GetItemCount(charges.id) < one.count));

    /// <summary>What counts the charges of a grenade, a medkit or adrenaline; null for everything else.</summary>
    public static ItemRecord? ChargesOf(ItemRecord item) => item.ItemType switch
    {
        DBItemType.WeaponUpgrade => item.Weapon?.itemAmmo,
        DBItemType.Consumable => DBManager.consumableTable.GetRecordByItemId(item.id)?.itemAmmo,
        _ => null,
    };

    /// <inheritdoc cref="Give(ItemRecord, int)"/>
    public static void Give(RewardPack pack)
    {
        if (pack.Money is not MoneyType.None and var money)
            UserDBManager.user.AddCurrency(money, pack.count, true);
        else if (pack.Record is { } thing)
            Give(thing, pack.count);
        else if (!pack.IsNone)
            throw new InvalidOperationException($"A reward of the type {pack.type} names nothing to give.");
    }

    /// <summary>
    /// Gives an item and what belongs to it: the weapon below a level or a paint, the charges of what is used up. New things are marked as
    /// new. Things that are no use twice are given once. What nobody knows how to give throws, which takes back the step that it is part of: the
    /// player keeps what he would have paid or taken it for.
    /// </summary>
    /// <param name="count">Charges, for what is used up.</param>
    public static void Give(ItemRecord item, int count) => UserDBManager.SaveTogether(() => GiveWithAllThatBelongsToIt(item, count));

    private static void GiveWithAllThatBelongsToIt(ItemRecord item, int count)
    {
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade when DBManager.weaponUpgradeTable.GetRecordByItemId(item.id) is { weaponRecord: { } weapon } level:
                GiveWeapon(weapon, level.upgradeLevel);
                GiveCharges(item, count);
                break;
            case DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { weapon: { } weapon } skin:
                GivePaint(weapon, skin);
                break;
            case DBItemType.Armor when DBManager.armorUpgradeTable.GetRecordByItemId(item.id) is { armorRecord: { } armor } level:
                foreach (var lower in DBManager.armorUpgradeTable.GetAllUpgradesForArmor(armor.id).Where(one => one.upgradeLevel <= level.upgradeLevel))
                    GiveOnce(lower.idItem);
                MarkAsNew(item.id);
                break;
            case DBItemType.Consumable:
                if (GiveOnce(item.id))
                    MarkAsNew(item.id);
                GiveCharges(item, count);
                break;
            case DBItemType.Skin or DBItemType.WeaponAccessories:
                if (GiveOnce(item.id))
                    MarkAsNew(item.id);
                break;
            case DBItemType.Chest:
                UserDBManager.user.AddItemToUser(item.id, count);
                MarkAsNew(item.id);
                break;
            case DBItemType.Resource:
                UserDBManager.user.AddCurrency(item.MoneyType, count, true);
                break;
            case DBItemType.Ammo or DBItemType.ConvertHardToSoftCurrency:
                UserDBManager.user.AddItemToUser(item.id, count);
                break;
            default:
                throw new InvalidOperationException($"Nobody knows how to give {item.name}, an item of the type {item.ItemType}.");
        }
    }

    /// <summary>A level comes with those below it, the weapon itself being the lowest.</summary>
    private static void GiveWeapon(WeaponRecord weapon, int level)
    {
        var isNew = false;
        foreach (var lower in DBManager.weaponUpgradeTable.GetAllUpgradesForWeapon(weapon.id).Where(one => one.upgradeLevel <= level))
            isNew |= GiveOnce(lower.idItem);
        isNew |= GiveOnce(weapon.idItem);
        UserDBManager.userWeapons.CustomizeWeapon(weapon.id, 0, true);
        if (isNew)
            MarkCard(weapon);
    }

    /// <summary>Gives a paint. If the player has the weapon, the mark leads to it, since its paints are shown there.</summary>
    private static void GivePaint(WeaponRecord weapon, WeaponSkinRecord skin)
    {
        var isNew = GiveOnce(skin.itemId);
        if (UserDBManager.userInventory.HasItem(weapon.idItem))
        {
            if (isNew)
                MarkCard(weapon);
            return;
        }
        GiveWeapon(weapon, 0);
        if (UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id) is not { } own)
            return;
        own.skinId = skin.id;
        own.Save();
    }

    private static void GiveCharges(ItemRecord item, int count)
    {
        if (ChargesOf(item) is { } charges)
            UserDBManager.user.AddItemToUser(charges.id, count);
    }

    /// <returns>False when the player had it already.</returns>
    private static bool GiveOnce(int itemId) => !UserDBManager.userInventory.HasItem(itemId) && UserDBManager.user.AddItemToUser(itemId, 1);

    /// <summary>The card of a weapon is that of its highest level, and only a card that is seen clears its mark.</summary>
    private static void MarkCard(WeaponRecord weapon)
    {
        if (UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id) is { } shown)
            MarkAsNew(shown.idItem);
    }

    private static void MarkAsNew(int itemId)
    {
        UserDBManager.user.Current.AddNewUnlockedItem = itemId;
        UserDBManager.Tell(static () => App.Instance.Dispatch(NotificationType.NewItemsChanged));
    }
}
