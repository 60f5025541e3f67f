using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

/// <summary>
/// The levels of a weapon or a piece of armour, from the lowest. Each level is an item of its own; a player who owns the item has the level.
/// </summary>
internal sealed class ItemLevels
{
    private ItemLevels(ItemRecord item, string valueName, List<(ItemRecord Item, float Value)> all) => (Item, ValueName, All) = (item, valueName, all);

    /// <summary>The weapon or the piece itself.</summary>
    public ItemRecord Item { get; }

    /// <summary>Id of the word for what rises with the level.</summary>
    public string ValueName { get; }

    public IReadOnlyList<(ItemRecord Item, float Value)> All { get; }

    /// <summary>The place of the highest level that the player owns; -1 when the player owns none.</summary>
    public int Owned
    {
        get
        {
            for (var i = All.Count - 1; i >= 0; i--)
                if (UserDBManager.userInventory.HasItem(All[i].Item.id))
                    return i;
            return -1;
        }
    }

    /// <summary>By the item of any level; null for what has none.</summary>
    public static ItemLevels? Of(int itemId)
    {
        if (DBManager.weaponUpgradeTable.GetRecordByItemId(itemId) is { weaponRecord: { item: { } gun } weapon })
        {
            return new ItemLevels(
                gun,
                "ids_power",
                [.. from level in DBManager.weaponUpgradeTable.GetAllUpgradesForWeapon(weapon.id) where level.itemRecord is not null select (level.itemRecord, (float)level.Power)]);
        }
        return DBManager.armorUpgradeTable.GetRecordByItemId(itemId) is { armorRecord: { item: { } piece } armor }
            ? new ItemLevels(
                piece,
                "ids_armor",
                [.. from level in DBManager.armorUpgradeTable.GetAllUpgradesForArmor(armor.id) where level.itemRecord is not null select (level.itemRecord, level.armorValue)])
            : null;
    }
}
