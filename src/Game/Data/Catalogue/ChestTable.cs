namespace Sixfold.Game.Data;

public sealed class ChestTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<ChestRecord>("Chests", loadFromDisk, checkRecordsHash)
{
    public const string CaseObjectDirectory = "Cases";
    public const string CaseIconsDirectory = "Textures/Cases";

    protected override int ItemIdOf(ChestRecord record) => record.idItem;
}
