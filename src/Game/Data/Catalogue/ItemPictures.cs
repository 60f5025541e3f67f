using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// The pictures of items. One that has none yet shows the sign of its kind, so that no card is ever empty.
/// </summary>
public static class ItemPictures
{
    private const string Signs = "Textures/Ui/Signs";

    public static Sprite? Icon(ItemRecord item) => item.Money != MoneyType.None
        ? ResourcesConfigs.Instance.GetIconByType(item.Money)
        : Load(IconPath(item)) ?? Load(UnpaintedPath(item)) ?? Load($"{Signs}/{Sign(item)}");

    /// <summary>The light behind the icon, to be tinted; null for kinds without one.</summary>
    public static Sprite? Glow(ItemRecord item) => Load(GlowPath(item));

    private static Sprite? Load(string? path) => path == null ? null : World.Current.Content.Load<Sprite>(path);

    private static string? IconPath(ItemRecord item)
    {
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade when item.Weapon is { } weapon:
                var icon = DBManager.weaponSkinsTable.GetRecordByItemId(weapon.defaultSkinItemId)?.skinIcon ?? weapon.weaponIcon;
                return $"{WeaponSkinsTable.WeaponIconsPath}/{weapon.weaponIcon}/{icon}";
            case DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { } skin:
                return $"{WeaponSkinsTable.WeaponIconsPath}/{skin.weapon?.weaponIcon}/{skin.skinIcon}";
            case DBItemType.WeaponAccessories when DBManager.weaponAccessoriesTable.GetRecordByItemId(item.id) is { } accessory:
                return accessory.typeIndex == (int)WeaponAccessoriesType.Charms
                    ? $"{WeaponAccessoriesTable.WeaponAccessoriesPath}/Charms/Views/{accessory.accessoriesObject}"
                    : accessory.accessoriesPath;
            case DBItemType.Armor when item.Armor is { } armor:
                return $"{ArmorTable.ArmorIconsPath}/{armor.ArmorClass}/{armor.armorPrefab}";
            case DBItemType.Consumable when DBManager.consumableTable.GetRecordByItemId(item.id) is { } consumable:
                return $"{ConsumableTable.ConsumableIconsPath}/{consumable.consumableIcon}";
            case DBItemType.Skin when DBManager.skinTable.GetRecordByItemId(item.id) is { } skin:
                return $"{SkinTable.SkinIconsPath}/{skin.SkinClass}/{skin.skinIcon}";
            case DBItemType.Chest:
                return DBManager.chestTable.GetRecordByItemId(item.id)?.chestIcon;
            case DBItemType.Ammo when Charged(item) is { } charged:
                return IconPath(charged);
            case DBItemType.Collection:
                return DBManager.collectionsTable.GetRecordByItemId(item.id)?.smallIconPath;
            default:
                return null;
        }
    }

    private static string? UnpaintedPath(ItemRecord item) =>
        item.ItemType == DBItemType.WeaponSkin && DBManager.weaponSkinsTable.GetRecordByItemId(item.id)?.weapon is { } weapon
            ? $"{WeaponSkinsTable.WeaponIconsPath}/{weapon.weaponIcon}/{weapon.weaponIcon}"
            : null;

    private static string? GlowPath(ItemRecord item) => item.ItemType switch
    {
        DBItemType.WeaponUpgrade when item.Weapon is { } weapon =>
            $"{WeaponSkinsTable.WeaponIconsPath}/{weapon.weaponIcon}/{weapon.weaponIcon}_glow",
        DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(item.id)?.weapon is { } weapon =>
            $"{WeaponSkinsTable.WeaponIconsPath}/{weapon.weaponIcon}/{weapon.weaponIcon}_glow",
        DBItemType.Armor when item.Armor is { } armor => $"{ArmorTable.ArmorGlowIconsPath}/{armor.ArmorClass}/{armor.armorPrefab}",
        DBItemType.Consumable when DBManager.consumableTable.GetRecordByItemId(item.id) is { } consumable =>
            $"{ConsumableTable.ConsumableGlowIconsPath}/{consumable.consumableIcon}",
        DBItemType.Skin when DBManager.skinTable.GetRecordByItemId(item.id) is { } skin =>
            $"{SkinTable.SkinGlowIconsPath}/{skin.SkinClass}/{skin.skinIcon}",
        _ => null,
    };

    private static string Sign(ItemRecord item) => item.ItemType switch
    {
        DBItemType.WeaponUpgrade or DBItemType.WeaponCard => (item.Weapon?.WeaponClass ?? WeaponClass.AssaultRifle).ToString(),
        DBItemType.WeaponSkin => (DBManager.weaponSkinsTable.GetRecordByItemId(item.id)?.weapon?.WeaponClass ?? WeaponClass.AssaultRifle).ToString(),
        DBItemType.WeaponAccessories => DBManager.weaponAccessoriesTable.GetRecordByItemId(item.id) is null ? "KillCounter" : "Crosshair",
        DBItemType.Armor => item.Armor?.ArmorClass == ArmorClass.Head ? "Helmet" : "Armour",
        DBItemType.Consumable =>
            DBManager.consumableTable.GetRecordByItemId(item.id)?.ConsumableClass == ConsumableClass.Adrenaline ? "Syringe" : "MedKit",
        DBItemType.Skin => "Person",
        DBItemType.Chest => "Case",
        DBItemType.Ammo => Charged(item) is { } charged ? Sign(charged) : "Ammo",
        DBItemType.Collection => "Medal",
        _ => "Gift",
    };

    /// <summary>Charges look like what they charge.</summary>
    private static ItemRecord? Charged(ItemRecord charge) =>
        DBManager.consumableTable.FirstOrDefault(consumable => consumable.idItemAmmo == charge.id)?.item
        ?? DBManager.weaponTable.FirstOrDefault(weapon => weapon.idItemAmmo == charge.id)?.item;
}
