using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>
/// How an item looks to this player: a weapon wears the paint that the player chose, and has the level that the player bought.
/// </summary>
/// <param name="Level">From 1 on; 0 when the player owns none of several levels.</param>
/// <param name="Levels">How many there are; 0 for what has none.</param>
/// <param name="Collection">The id of the collection that it belongs to; 0 for none.</param>
internal readonly record struct ItemLook(string Name, Sprite? Icon, Sprite? Glow, ItemRarity Rarity, int Collection, int Level, int Levels)
{
    public static ItemLook Of(ItemRecord item, ILocaleService words)
    {
        if (item.Weapon is { } weapon)
            return OfWeapon(item, weapon, words);
        var plain = new ItemLook(words.GetItemName(item), ItemPictures.Icon(item), ItemPictures.Glow(item), item.ItemRarity, item.collectionId, 0, 0);
        if (DBManager.armorUpgradeTable.GetRecordByItemId(item.id) is not { armorRecord: { } armor })
            return plain;
        var level = UserDBManager.userInventory.GetCurrentArmorUpgradeRecord(armor.id);
        return plain with { Level = level?.upgradeLevel + 1 ?? 0, Levels = armor.armorUpgrades.Length };
    }

    /// <summary>The paint that the player's weapon wears, or the one that it comes in.</summary>
    public static WeaponSkinRecord? PaintOf(WeaponRecord weapon)
    {
        var worn = UserDBManager.userInventory.HasItem(weapon.idItem) ? UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.skinId ?? 0 : 0;
        return DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(worn) ?? DBManager.weaponSkinsTable.GetRecordByItemId(weapon.defaultSkinItemId);
    }

    private static ItemLook OfWeapon(ItemRecord item, WeaponRecord weapon, ILocaleService words)
    {
        var paint = PaintOf(weapon);
        var rare = WeaponPictures.RareOne(item, paint);
        return new ItemLook(
            WeaponPictures.Name(words, weapon.item ?? item, paint),
            paint?.GetIcon ?? ItemPictures.Icon(item),
            paint?.GetGlowIcon ?? ItemPictures.Glow(item),
            rare.ItemRarity,
            rare.collectionId,
            UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id)?.upgradeLevel + 1 ?? 0,
            weapon.weaponUpgrades.Length);
    }
}
