using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// What the player wears and carries into the fight. Each change is saved, and told to the game and to the others in the player's room.
/// </summary>
internal static partial class Equipment
{
    private const int EveryonesRifle = 15;

    private static readonly (SkinClass Slot, int Skin)[] BelowCostume =
    [
        (SkinClass.Glasses, 0), (SkinClass.Gloves, 43), (SkinClass.Insignias, 0), (SkinClass.Masks, 0), (SkinClass.Pants, 63), (SkinClass.Tshirts, 51),
    ];

    public static bool IsWorn(ItemRecord item)
    {
        var user = UserDBManager.user.Current;
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade when item.Weapon is { } weapon:
                var worn = weapon.WeaponClass == WeaponClass.Grenade
                    ? user.GetIdWeaponGrenadeBySlot(0)
                    : user.GetIdWeaponUpgradeBySlot(weapon.idWeaponClass);
                return DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(worn)?.idWeapon == weapon.id;
            case DBItemType.Armor when item.Armor is { } armor:
                return user.GetIdArmorBySlot(armor.idArmorClass) == armor.id;
            case DBItemType.Consumable when DBManager.consumableTable.GetRecordByItemId(item.id) is { } consumable:
                return user.idMedKitSlot == consumable.id || user.idAdrenalineSlot == consumable.id;
            case DBItemType.Skin when DBManager.skinTable.GetRecordByItemId(item.id) is { } skin:
                // A costume hides all other clothes, and an empty slot wears what everybody begins with.
                return (skin.SkinClass == SkinClass.Costumes || user.GetIdSkinBySlot(SkinClass.Costumes) == 0)
                    && (user.GetIdSkinBySlot(skin.SkinClass) is var own && (own == skin.id || (own == 0 && skin.isDefault)));
            case DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { } paint:
                return UserDBManager.userWeapons.GetRecordByWeaponId(paint.weaponRecordId)?.skinId == paint.id;
            default:
                return false;
        }
    }

    /// <summary>
    /// Puts on or takes along an item that the player owns; of a weapon, grenade or piece of armour the highest level. Nothing happens when it
    /// is worn already.
    /// </summary>
    public static void Wear(ItemRecord item, INetService net)
    {
        var user = UserDBManager.user.Current;
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade when item.Weapon is { } weapon:
                if (UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id) is { } level)
                    WearWeapon(weapon.WeaponClass, level.id, net);
                break;
            case DBItemType.Armor when item.Armor is { } armor && user.GetIdArmorBySlot(armor.idArmorClass) != armor.id:
                user.SetIdArmorBySlot(armor.idArmorClass, armor.id);
                Tell(UISoundType.EquipArmor, net);
                break;
            case DBItemType.Consumable when DBManager.consumableTable.GetRecordByItemId(item.id) is { } consumable && !IsWorn(item):
                if (consumable.ConsumableClass == ConsumableClass.MedKit)
                    user.idMedKitSlot = consumable.id;
                else
                    user.idAdrenalineSlot = consumable.id;
                user.Save();
                Tell(UISoundType.EquipArmor, net);
                break;
            case DBItemType.Skin when DBManager.skinTable.GetRecordByItemId(item.id) is { } skin && !IsWorn(item):
                WearSkin(skin.SkinClass, skin.id, net);
                break;
            case DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { } paint:
                Paint(paint, net);
                break;
        }
    }

    /// <summary>Nothing of this class is taken along any more.</summary>
    public static void EmptyWeapon(WeaponClass weaponClass, INetService net)
    {
        WearWeapon(weaponClass, 0, net);
        var user = UserDBManager.user.Current;
        if (DBManager.weaponTable.GetRecordById<WeaponRecord>(user.idWeaponLobbyDraw)?.WeaponClass != weaponClass)
            return;
        // A weapon that isn't taken along can't be the one that the fighter in the lobby holds.
        user.idWeaponLobbyDraw = EveryonesRifle;
        user.Save();
        App.Instance.Dispatch(NotificationType.OnEquipToLobbyDraw);
    }

    /// <summary>Takes off what is worn in the item's slot. Hands are never bare: they get the gloves that everybody has.</summary>
    public static void TakeOff(ItemRecord item, INetService net)
    {
        var user = UserDBManager.user.Current;
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade when item.Weapon is { } weapon:
                EmptyWeapon(weapon.WeaponClass, net);
                break;
            case DBItemType.Armor when item.Armor is { } armor:
                user.SetIdArmorBySlot(armor.idArmorClass, 0);
                Tell(UISoundType.EquipArmor, net);
                break;
            case DBItemType.Consumable when DBManager.consumableTable.GetRecordByItemId(item.id) is { } consumable:
                if (consumable.ConsumableClass == ConsumableClass.MedKit)
                    user.idMedKitSlot = 0;
                else
                    user.idAdrenalineSlot = 0;
                user.Save();
                Tell(UISoundType.EquipArmor, net);
                break;
            case DBItemType.Skin when DBManager.skinTable.GetRecordByItemId(item.id) is { } skin:
                WearSkin(skin.SkinClass, skin.SkinClass == SkinClass.Gloves ? DBManager.skinTable.GetDefaultSkinByClass(SkinClass.Gloves)?.id ?? 0 : 0, net);
                break;
        }
    }

    private static void WearWeapon(WeaponClass weaponClass, int level, INetService net)
    {
        var user = UserDBManager.user.Current;
        var isGrenade = weaponClass == WeaponClass.Grenade;
        if ((isGrenade ? user.GetIdWeaponGrenadeBySlot(0) : user.GetIdWeaponUpgradeBySlot((int)weaponClass)) == level)
            return;
        if (isGrenade)
            user.SetIdWeaponGrenadeBySlot(0, level, saveOnDisk: true);
        else
            user.SetIdWeaponUpgradeBySlot((int)weaponClass, level, saveOnDisk: true);
        if (!isGrenade)
            App.Instance.Dispatch(NotificationType.ChangeWeapon, new NotificationParams(weaponClass));
        Tell(isGrenade ? UISoundType.EquipGrenade : UISoundType.EquipWeapon, net);
    }

    /// <summary>Puts on clothes. A costume replaces all other clothes, and any other piece replaces a costume.</summary>
    private static void WearSkin(SkinClass skinClass, int skin, INetService net)
    {
        var user = UserDBManager.user.Current;
        UserDBManager.SaveTogether(() =>
        {
            if (skin > 0 && skinClass == SkinClass.Costumes)
            {
                foreach (var (slot, bare) in BelowCostume)
                    user.SetIdSkinBySlot(slot, bare);
            }
            else if (skin > 0)
            {
                user.SetIdSkinBySlot(SkinClass.Costumes, 0);
            }
            user.SetIdSkinBySlot(skinClass, skin);
        });
        App.Instance.Dispatch(NotificationType.ResetPlayerSkin);
        Tell(UISoundType.EquipWeapon, net);
    }

    private static void Tell(UISoundType sound, INetService net)
    {
        sound.Play();
        App.Instance.Dispatch(NotificationType.ArsenalForceClick);
        // If a search runs already, the other players have been told the old clothes.
        net.ChangeCurrentPlayerStuff();
    }
}
