namespace Sixfold.Game.Data;

/// <summary>A piece of armour as a whole. Its id is also the id of its level 0 in <see cref="ArmorUpgradeTable"/>.</summary>
public sealed class ArmorRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;
    [DBField("armorName")] public string armorName = "";
    [DBField("armorType")] public int armorType;
    [DBField("armorPrefab")] public string armorPrefab = "";
    [DBField("armorClass")] public int idArmorClass;
    [DBField("armorValue")] public int armorValue;

    /// <summary>How much it takes before it breaks.</summary>
    [DBField("durabilityValue")] public int durabilityValue;

    [DBField("durabilityCostType")] public int durabilityCostType;

    /// <summary>Price of mending one unit of durability.</summary>
    [DBField("durabilityCostAmount")] public int durabilityCostAmount;

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;
    [DBLinkArray(typeof(ArmorUpgradeTable), "id", "idArmor")] public ArmorUpgradeRecord[] armorUpgrades = [];

    public ArmorClass ArmorClass
    {
        get => (ArmorClass)idArmorClass;
        set => idArmorClass = (int)value;
    }
}
