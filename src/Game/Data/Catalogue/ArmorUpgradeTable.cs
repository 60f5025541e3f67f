namespace Sixfold.Game.Data;

public sealed class ArmorUpgradeTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<ArmorUpgradeRecord>("ArmorUpgrade", loadFromDisk, checkRecordsHash)
{
    /// <summary>By ascending level. The piece must exist.</summary>
    public ArmorUpgradeRecord[] GetAllUpgradesForArmor(int idArmor) =>
        DBManager.armorsTable.GetRecordById<ArmorRecord>(idArmor)!.armorUpgrades.OrderBy(level => level.upgradeLevel).ToArray();

    public ArmorUpgradeRecord? GetBaseArmorUpgradeRecord(int idArmor) =>
        GetAllUpgradesForArmor(idArmor).FirstOrDefault(level => level.upgradeLevel == 0);

    /// <summary>The level the player has reached without a gap; level 0 when he owns none.</summary>
    public ArmorUpgradeRecord? GetCurrentArmorUpgradeRecord(int idArmor) =>
        UpgradeLevels.Current(GetAllUpgradesForArmor(idArmor), level => level.idItem);

    protected override int ItemIdOf(ArmorUpgradeRecord record) => record.idItem;
}
