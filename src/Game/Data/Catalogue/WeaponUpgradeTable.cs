using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class WeaponUpgradeTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<WeaponUpgradeRecord>("WeaponUpgrade", loadFromDisk, checkRecordsHash)
{
    /// <summary>By ascending level. The weapon must exist.</summary>
    public WeaponUpgradeRecord[] GetAllUpgradesForWeapon(int idWeapon) =>
        DBManager.weaponTable.GetRecordById<WeaponRecord>(idWeapon)!.weaponUpgrades.OrderBy(level => level.upgradeLevel).ToArray();

    public WeaponUpgradeRecord? GetBaseWeaponUpgradeRecord(int idWeapon) =>
        GetAllUpgradesForWeapon(idWeapon).FirstOrDefault(level => level.upgradeLevel == 0);

    /// <summary>The level that the player has reached without a gap; level 0 when the player owns none.</summary>
    public WeaponUpgradeRecord? GetCurrentWeaponUpgradeRecord(int idWeapon) =>
        UpgradeLevels.Current(GetAllUpgradesForWeapon(idWeapon), level => level.idItem);

    /// <summary>The level after the player's; null when that is the last.</summary>
    public WeaponUpgradeRecord? GetNextWeaponUpgradeRecord(int idWeapon) => GetUpgradeBeside(idWeapon, 1);

    /// <summary>The level before the player's; null when that is the first.</summary>
    public WeaponUpgradeRecord? GetPrevWeaponUpgradeRecord(int idWeapon) => GetUpgradeBeside(idWeapon, -1);

    /// <summary>
    /// A random level of a random gun that bots may carry and that a rank from <paramref name="minRank"/> up to, but
    /// without, <paramref name="maxRank"/> unlocks; 0 when there is none.
    /// </summary>
    public int GetRandomIdWeaponUpgradeForBot(int minRank, int maxRank)
    {
        var levels = this.Where(level => level.weaponRecord is { } weapon && IsForBots(weapon, minRank, maxRank)).ToList();
        return levels.Count > 0 ? levels[URandom.core.Range(0, levels.Count)].id : 0;
    }

    protected override int ItemIdOf(WeaponUpgradeRecord record) => record.idItem;

    private WeaponUpgradeRecord? GetUpgradeBeside(int idWeapon, int distance) =>
        GetCurrentWeaponUpgradeRecord(idWeapon) is { } current
            ? Array.Find(GetAllUpgradesForWeapon(idWeapon), level => level.upgradeLevel == current.upgradeLevel + distance)
            : null;

    private static bool IsForBots(WeaponRecord weapon, int minRank, int maxRank) =>
        weapon.botEquip
        && weapon.weaponPrefab.Length > 0
        && weapon.item?.requiredRank >= minRank && weapon.item.requiredRank < maxRank
        && weapon.WeaponClass is not (WeaponClass.Knife or WeaponClass.Heavy or WeaponClass.Grenade);
}
