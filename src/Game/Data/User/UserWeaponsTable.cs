/*
 * Keeps one record per weapon id, made lazily: GetRecordByWeaponId looks for a record, and only
 * when there is none checks the catalogue and the inventory and lets AddWeapon make it.
 * CustomizeWeapon also goes through AddWeapon when needed, then Put writes the accessory into the
 * field for its type. The key overrides tie a record to its weaponId, with 0 standing for no key.
 */
namespace Sixfold.Game.Data;

/// <summary>What the player has put on the own weapons. A weapon gets its record when it is first asked for.</summary>
public sealed class UserWeaponsTable(bool checkRecordsHash) : UserKeyTable<int, UserWeaponRecord>("UserWeapons", checkRecordsHash)
{
    /// <summary>Null for a weapon that the player doesn't own.</summary>
    public UserWeaponRecord? GetRecordByWeaponId(int weaponId)
    {
        if (weaponId <= 0)
            return null;
        // An existing record is returned without asking the inventory; ownership counts only when
        // a record would have to be made.
        if (Find(weaponId) is { } known)
            return known;
        if (FindWeapon(weaponId) is not { } weapon || !UserDBManager.userInventory.HasItem(weapon.idItem))
            return null;

        AddWeapon(weaponId);
        return Find(weaponId);
    }

    /// <summary>Makes the record of a weapon, with what the weapon comes with.</summary>
    public void AddWeapon(int weaponId)
    {
        // Leaves an existing record alone, so calling this twice can't set the player's choices
        // back to the defaults. Ownership isn't checked here.
        if (weaponId <= 0 || FindWeapon(weaponId) == null || Find(weaponId) != null)
            return;

        var record = Make(weaponId);
        record.charmId = DefaultAccessory(weaponId, WeaponAccessoriesType.Charms);
        record.crosshairId = DefaultAccessory(weaponId, WeaponAccessoriesType.Crosshairs);
        record.reticleId = DefaultAccessory(weaponId, WeaponAccessoriesType.Reticles);
        record.Save();
    }

    /// <param name="accesItemId">The id of the accessory, not of its item. One that doesn't exist changes nothing.</param>
    public void CustomizeWeapon(int weaponId, int accesItemId, bool autoSave)
    {
        if (weaponId <= 0 || FindWeapon(weaponId) == null)
            return;

        var isNew = Find(weaponId) == null;
        if (isNew)
            AddWeapon(weaponId);
        // Can't be null: the guard above has passed the same id and catalogue checks that
        // AddWeapon makes.
        var record = Find(weaponId)!;
        if (DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(accesItemId) is { } accessory)
            Put(record, accessory);
        // AddWeapon saved a new record before Put changed it, so it is saved again even without
        // autoSave. For a known record without autoSave, saving is left to the caller.
        if (autoSave || isNew)
            record.Save();
    }

    protected override int GetKey(UserWeaponRecord record) => record.weaponId;

    protected override void SetKey(UserWeaponRecord record, int key) => record.weaponId = key;

    protected override bool IsKey(int key) => key != 0;

    protected override void OnLoadDataFromDiskComplete(bool reinit)
    {
        var user = UserDBManager.user.Current;
        if (user.firstInitWeaponsDone)
            return;
        user.firstInitWeaponsDone = true;
        user.Save();
    }

    private static void Put(UserWeaponRecord record, WeaponAccessoriesRecord accessory)
    {
        // An accessory of another type leaves the record as it is.
        switch ((WeaponAccessoriesType)accessory.typeIndex)
        {
            case WeaponAccessoriesType.Charms:
                record.charmId = accessory.id;
                break;
            case WeaponAccessoriesType.Crosshairs:
                record.crosshairId = accessory.id;
                break;
            case WeaponAccessoriesType.Reticles:
                record.reticleId = accessory.id;
                break;
        }
    }

    private static WeaponRecord? FindWeapon(int weaponId) => DBManager.weaponTable.GetRecordById<WeaponRecord>(weaponId);

    /// <summary>
    /// 0 when the weapon has no default of this type.
    /// </summary>
    private static int DefaultAccessory(int weaponId, WeaponAccessoriesType type) =>
        WeaponTable.GetWeaponDefaultAccessoriesByType(weaponId, type)?.id ?? 0;
}
