using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class WeaponAccessoriesTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<WeaponAccessoriesRecord>("WeaponAccessories", loadFromDisk, checkRecordsHash)
{
    public const string WeaponAccessoriesPath = "WeaponsAccessories";
    public const string WeaponsReticleMatPath = "WeaponsAccessories/Reticles/reticle";

    public List<WeaponAccessoriesRecord> GetRecordsByAccesType(WeaponAccessoriesType type) =>
        this.Where(accessory => accessory.typeIndex == (int)type).ToList();

    public List<WeaponAccessoriesRecord> GetRecordsByPlayerRank(int rank) => this.Where(accessory => accessory.item?.requiredRank == rank).ToList();

    /// <summary>The accessories of a kind that a rank unlocks for a class of weapons.</summary>
    public List<WeaponAccessoriesRecord> GetRecordsByParams(int rank, WeaponAccessoriesType type, WeaponClass weaponClass) =>
        this.Where(accessory => accessory.typeIndex == (int)type && accessory.item?.requiredRank == rank
            && accessory.ForClasses.Contains(weaponClass)).ToList();

    /// <summary>Null when there is none of this kind.</summary>
    public WeaponAccessoriesRecord? GetRandomRecordByType(WeaponAccessoriesType type)
    {
        var fitting = GetRecordsByAccesType(type);
        return fitting.Count > 0 ? fitting[URandom.core.Range(0, fitting.Count)] : null;
    }

    protected override int ItemIdOf(WeaponAccessoriesRecord record) => record.idItem;
}
