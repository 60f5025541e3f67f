using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class ArmorUpgradeTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<ArmorUpgradeRecord>("ArmorUpgrade", loadFromDisk, checkRecordsHash)
{
    /// <summary>By ascending level. The piece must exist.</summary>
    public ArmorUpgradeRecord[] GetAllUpgradesForArmor(int idArmor) =>
        DBManager.armorsTable.GetRecordById<ArmorRecord>(idArmor)!.armorUpgrades.OrderBy(level => level.upgradeLevel).ToArray();

    public ArmorUpgradeRecord? GetBaseArmorUpgradeRecord(int idArmor) =>
        GetAllUpgradesForArmor(idArmor).FirstOrDefault(level => level.upgradeLevel == 0);

    /// <summary>The level that the player has reached without a gap; level 0 when the player owns none.</summary>
    public ArmorUpgradeRecord? GetCurrentArmorUpgradeRecord(int idArmor) =>
        UpgradeLevels.Current(GetAllUpgradesForArmor(idArmor), level => level.idItem);

    /// <summary>The level after the player's; null when that is the last.</summary>
    public ArmorUpgradeRecord? GetNextArmorUpgradeRecord(int idArmor) => GetUpgradeBeside(idArmor, 1);

    /// <summary>The level before the player's; null when that is the first.</summary>
    public ArmorUpgradeRecord? GetPrevArmorUpgradeRecord(int idArmor) => GetUpgradeBeside(idArmor, -1);

    /// <summary>Any level of any piece.</summary>
    public int GetRandomIdArmorUpgradeForBot() => records[URandom.core.Range(0, records.Count)].id;

    protected override int ItemIdOf(ArmorUpgradeRecord record) => record.idItem;

    private ArmorUpgradeRecord? GetUpgradeBeside(int idArmor, int distance) =>
        GetCurrentArmorUpgradeRecord(idArmor) is { } current
            ? Array.Find(GetAllUpgradesForArmor(idArmor), level => level.upgradeLevel == current.upgradeLevel + distance)
            : null;
}
