namespace Sixfold.Game.Data;

public sealed class WeaponTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<WeaponRecord>("Weapon", loadFromDisk, checkRecordsHash)
{
    public const string WeaponSolidIconsPath = "Textures/Weapons/WeaponSolid";

    public WeaponRecord[] GetRecordsByWeaponClass(WeaponClass weaponClass) =>
        this.Where(weapon => weapon.WeaponClass == weaponClass).ToArray();

    /// <summary>The weapons of a class that a rank unlocks; null for rank 0 and below.</summary>
    public List<WeaponRecord>? GetRecordsForRankByClass(int rank, WeaponClass weaponClass) => rank <= 0
        ? null
        : this.Where(weapon => weapon.item?.requiredRank == rank && weapon.WeaponClass == weaponClass).ToList();

    public WeaponRecord? GetRecordByWeaponName(string weaponName) =>
        this.FirstOrDefault(weapon => weapon.weaponName == weaponName);

    /// <summary>What a new weapon wears of a kind; null when it comes without, or for kinds other than charm, crosshair and reticle.</summary>
    /// <param name="weaponId">The id of the weapon or of any of its levels.</param>
    public static WeaponAccessoriesRecord? GetWeaponDefaultAccessoriesByType(int weaponId, WeaponAccessoriesType type)
    {
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponId)?.weaponRecord is not { } weapon)
            return null;

        var itemId = type switch
        {
            WeaponAccessoriesType.Charms => weapon.defaultCharmItemId,
            WeaponAccessoriesType.Crosshairs => weapon.defaultCrosshairItemId,
            WeaponAccessoriesType.Reticles => weapon.defaultReticleItemId,
            _ => 0,
        };
        return DBManager.weaponAccessoriesTable.GetRecordByItemId(itemId);
    }

    protected override int ItemIdOf(WeaponRecord record) => record.idItem;
}
