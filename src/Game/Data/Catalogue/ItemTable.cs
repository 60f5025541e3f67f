namespace Sixfold.Game.Data;

public sealed class ItemTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<ItemRecord>("Item", loadFromDisk, checkRecordsHash)
{
    private readonly Dictionary<string, ItemRecord> recordByCode = new(StringComparer.Ordinal);

    public List<ItemRecord> GetRecordsByType(DBItemType itemType) => this.Where(item => item.ItemType == itemType).ToList();

    /// <summary>The items that a rank unlocks, hidden ones included.</summary>
    public List<ItemRecord> GetRecordsByRank(int rank) => this.Where(item => item.requiredRank == rank).ToList();

    public List<ItemRecord> GetRecordsBySlotType(SlotType slotType) => this.Where(item => item.SlotType == slotType).ToList();

    public ItemRecord? GetRecordByCodeType(string code, DBItemType itemType) =>
        this.FirstOrDefault(item => item.ItemType == itemType && item.code == code);

    /// <summary>The item that settings call by this code, or null.</summary>
    public ItemRecord? GetRecordByCode(string code) => recordByCode.GetValueOrDefault(code);

    protected override int ItemIdOf(ItemRecord record) => record.id;

    protected override void AddRecord(DBRecord record)
    {
        base.AddRecord(record);
        recordByCode.TryAdd(((ItemRecord)record).code, (ItemRecord)record);
    }
}
