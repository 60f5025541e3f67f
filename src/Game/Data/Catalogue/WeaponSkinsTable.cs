/*
 * Finds paints by scanning the table and comparing the linked weapon and item records.
 */
namespace Sixfold.Game.Data;

public sealed class WeaponSkinsTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<WeaponSkinRecord>("WeaponSkins", loadFromDisk, checkRecordsHash)
{
    public const string WeaponIconsPath = "Textures/Weapons";
    public const string WeaponSkinPath = "WeaponSkins";

    /// <summary>
    /// A paint without a linked weapon never matches, and an unknown id gives an empty array.
    /// </summary>
    public WeaponSkinRecord[] GetRecordsByWeaponId(int weaponRecordId) =>
        this.Where(skin => skin.weapon?.id == weaponRecordId).ToArray();

    /// <summary>
    /// Matches the exact rank: 5 leaves out paints of rank 4.
    /// </summary>
    public List<WeaponSkinRecord> GetRecordsByPlayerRank(int rank) => this.Where(skin => skin.item?.requiredRank == rank).ToList();

    /// <summary>Null for an unknown weapon.</summary>
    public WeaponSkinRecord? GetDefaultSkinByWeaponId(int weaponId) =>
        GetRecordsByWeaponId(weaponId).FirstOrDefault(skin => skin.isDefault);

    protected override int ItemIdOf(WeaponSkinRecord record) => record.itemId;
}
