namespace Sixfold.Game.Data;

/// <summary>A level of an armour piece.</summary>
public sealed class ArmorUpgradeRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;
    [DBField("upgradeLevel")] public int upgradeLevel;
    [DBField("idArmor")] public int idArmor;
    [DBField("armorValue")] public float armorValue;
    [DBField("armorDurability")] public float armorDurability;

    [DBLink(typeof(ArmorTable), "idArmor", "id")] public ArmorRecord? armorRecord;
    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? itemRecord;
}
