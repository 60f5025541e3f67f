namespace Sixfold.Game.Data;

public sealed class CollectionsTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<CollectionRecord>("Collections", loadFromDisk, checkRecordsHash)
{
    protected override int ItemIdOf(CollectionRecord record) => record.idItem;
}
