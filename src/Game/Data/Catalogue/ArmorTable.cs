namespace Sixfold.Game.Data;

public sealed class ArmorTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<ArmorRecord>("Armor", loadFromDisk, checkRecordsHash)
{
    public const string ArmorIconsPath = "Textures/Armors";
    public const string ArmorGlowIconsPath = "Textures/Armors/ArmorGlow";

    public ArmorRecord[] GetRecordsByClass(ArmorClass armorClass) =>
        this.Where(armor => armor.ArmorClass == armorClass).ToArray();

    /// <summary>The pieces of a class that a rank unlocks; null for rank 0 and below.</summary>
    public List<ArmorRecord>? GetRecordsForRankByClass(int rank, ArmorClass armorClass) => rank <= 0
        ? null
        : this.Where(armor => armor.item?.requiredRank == rank && armor.ArmorClass == armorClass).ToList();

    public ArmorRecord? GetRecordByName(string armorName) => this.FirstOrDefault(armor => armor.armorName == armorName);

    protected override int ItemIdOf(ArmorRecord record) => record.idItem;
}
