namespace Sixfold.Game.Data;

/// <summary>Everything the player owns. Items that aren't in the catalogue can't be had.</summary>
public sealed class UserInventoryTable(bool checkRecordsHash) : UserKeyTable<int, UserInventoryRecord>("UserInventory", checkRecordsHash)
{
    public UserInventoryRecord? GetObjectByItemId(int itemId) => itemId < 1 ? null : Find(itemId);

    public int GetItemCount(int itemId) => GetObjectByItemId(itemId)?.itemCount ?? 0;

    /// <summary>The things that everybody starts with are always owned: asking for one brings it back. Charges are given once.</summary>
    public bool HasItem(int itemId)
    {
        if (GetItemCount(itemId) > 0)
            return true;
        if (PlayerStartedItems.Instance?.GetItemRecordByItemId(itemId) is not { } pack || FindItem(itemId) is not { ItemType: not DBItemType.Ammo })
            return false;

        AddItem(itemId, pack.count, false);
        return true;
    }

    /// <param name="assign">Set the number instead of adding to it.</param>
    public void AddItem(int itemId, int count, bool assign)
    {
        if (itemId <= 0 || FindItem(itemId) == null)
            return;

        var record = Find(itemId) ?? Make(itemId);
        record.itemCount = assign ? count : record.itemCount + count;
        record.Save();
    }

    /// <summary>Takes away at most what is there. When a weapon is gone for good, its slot gets the weapon that everybody has.</summary>
    /// <param name="assign">Set the number instead of lowering it.</param>
    public void RemoveItem(int itemId, int count, bool assign)
    {
        if (FindItem(itemId) is not { } item || Find(itemId) is not { } record)
            return;

        record.itemCount = assign ? Math.Max(count, 0) : record.itemCount - Math.Min(count, record.itemCount);
        if (record.itemCount > 0)
        {
            record.Save();
            return;
        }

        if (item.ItemType == DBItemType.WeaponUpgrade)
            EquipDefaultWeapon(itemId);
        record.Delete();
    }

    public bool AddItemIfNeed(int itemId)
    {
        if (HasItem(itemId))
            return false;
        AddItem(itemId, 1, false);
        return true;
    }

    /// <summary>The highest level of a weapon that the player owns, or null.</summary>
    public WeaponUpgradeRecord? GetCurrentWeaponUpgradeRecord(int idWeapon) => FindWeapon(idWeapon) == null
        ? null
        : DBManager.weaponUpgradeTable.GetAllUpgradesForWeapon(idWeapon).Where(level => HasItem(level.idItem)).MaxBy(level => level.upgradeLevel);

    /// <summary>The highest level of an armour piece that the player owns, or null.</summary>
    public ArmorUpgradeRecord? GetCurrentArmorUpgradeRecord(int idArmor) => DBManager.armorsTable.GetRecordById<ArmorRecord>(idArmor) == null
        ? null
        : DBManager.armorUpgradeTable.GetAllUpgradesForArmor(idArmor).Where(level => HasItem(level.idItem)).MaxBy(level => level.upgradeLevel);

    public int GetCardCountForIdWeapon(int idWeapon) => GetItemCount(FindWeapon(idWeapon)?.idItem ?? 0);

    public int GetCardCountForIdWeaponUpgrade(int id) => GetCardCountForIdWeapon(FindWeaponOfLevel(id)?.id ?? 0);

    public int GetAmmoCountForIdWeaponUpgrade(int id) => GetItemCount(FindWeaponOfLevel(id)?.idItemAmmo ?? 0);

    protected override int GetKey(UserInventoryRecord record) => record.itemId;

    protected override void SetKey(UserInventoryRecord record, int key) => record.itemId = key;

    protected override bool IsKey(int key) => key != 0;

    protected override void OnLoadDataFromDiskComplete(bool reinit)
    {
        var user = UserDBManager.user.Current;
        if (user.firstInitInventoryDone)
            return;
        user.firstInitInventoryDone = true;
        user.Save();
    }

    private static ItemRecord? FindItem(int itemId) => DBManager.itemTable.GetRecordById<ItemRecord>(itemId);

    private static WeaponRecord? FindWeapon(int idWeapon) => DBManager.weaponTable.GetRecordById<WeaponRecord>(idWeapon);

    private static WeaponRecord? FindWeaponOfLevel(int id) =>
        DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(id) is { } level ? FindWeapon(level.idWeapon) : null;

    private static void EquipDefaultWeapon(int itemId)
    {
        if (DBManager.weaponUpgradeTable.GetRecordByItemId(itemId) is not { } level || FindWeapon(level.idWeapon) == null)
            return;
        if (PlayerStartedItems.Instance?.GetWeapons.Find(equip => equip.weapon?.item.id == itemId) is { } equip)
            UserDBManager.user.Current.SetIdWeaponUpgradeBySlot((int)equip.weaponClass, level.id, true);
    }
}
