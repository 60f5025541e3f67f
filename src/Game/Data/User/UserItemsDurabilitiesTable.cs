namespace Sixfold.Game.Data;

/// <summary>The wear of the player's armour, by item. A piece gets its record when it is first asked for.</summary>
public sealed class UserItemsDurabilitiesTable(bool checkRecordsHash)
    : UserKeyTable<int, UserItemsDurabilityRecord>("UserItemsDurabilitiesTable", checkRecordsHash)
{
    /// <summary>Null for what is no armour.</summary>
    public UserItemsDurabilityRecord? GetRecordByItemId(int itemID)
    {
        if (itemID < 1)
            return null;
        if (Find(itemID) == null && DBManager.armorsTable.GetRecordByItemId(itemID) is { } armor)
            AddItem(itemID, armor.durabilityValue);
        return Find(itemID);
    }

    public void AddItem(int itemID, int maxDurability)
    {
        if (itemID <= 0 || Find(itemID) != null)
            return;

        var record = Make(itemID);
        record.currentDurability = record.maxDurability = maxDurability;
        record.Save();
    }

    /// <summary>Mends a piece, up to new.</summary>
    /// <param name="isReplace">Set the durability instead of raising it.</param>
    public void TryAddDurability(int itemID, int count, bool isReplace)
    {
        if (GetRecordByItemId(itemID) is not { } record || record.currentDurability == record.maxDurability)
            return;

        record.currentDurability = Math.Min(isReplace ? count : record.currentDurability + count, record.maxDurability);
        record.Save();
    }

    /// <summary>Wears a piece, down to broken.</summary>
    /// <param name="isReplace">Set the durability instead of lowering it.</param>
    public void TryRemoveDurability(int itemID, int count, bool isReplace)
    {
        if (GetRecordByItemId(itemID) is not { currentDurability: not 0 } record)
            return;

        record.currentDurability = Math.Max(isReplace ? count : record.currentDurability - count, 0);
        record.Save();
    }

    /// <summary>Takes over what the catalogue has changed since.</summary>
    public void CheckChangeMaxDurabilityInDB()
    {
        foreach (var record in this)
        {
            if (DBManager.itemTable.GetRecordById<ItemRecord>(record.itemID)?.ItemType != DBItemType.Armor
                || DBManager.armorsTable.GetRecordByItemId(record.itemID) is not { } armor
                || armor.durabilityValue == record.maxDurability)
                continue;

            record.maxDurability = armor.durabilityValue;
            record.currentDurability = Math.Min(record.currentDurability, record.maxDurability);
            record.Save();
        }
    }

    protected override int GetKey(UserItemsDurabilityRecord record) => record.itemID;

    protected override void SetKey(UserItemsDurabilityRecord record, int key) => record.itemID = key;

    protected override bool IsKey(int key) => key != 0;
}
