namespace Sixfold.Game.Data;

public sealed class ConsumableTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<ConsumableRecord>("Consumable", loadFromDisk, checkRecordsHash)
{
    public const string ConsumableIconsPath = "Textures/Consumable";
    public const string ConsumableGlowIconsPath = "Textures/Consumable/ConsumableGlow";

    public ConsumableRecord[] GetRecordsByClass(ConsumableClass consumableClass) =>
        this.Where(consumable => consumable.ConsumableClass == consumableClass).ToArray();

    /// <summary>The consumables of a kind that a rank unlocks; null for rank 0 and below.</summary>
    public List<ConsumableRecord>? GetRecordsForRankByClass(int rank, ConsumableClass consumableClass) => rank <= 0
        ? null
        : this.Where(consumable => consumable.item?.requiredRank == rank && consumable.ConsumableClass == consumableClass).ToList();

    protected override int ItemIdOf(ConsumableRecord record) => record.idItem;
}
