using System.Text;

namespace Sixfold.Game.Data;

/// <summary>What all that can be owned, bought or won has in common.</summary>
public sealed class ItemRecord : WriteableDBRecord
{
    [DBField("idItemType")] public int idItemType;
    [DBField("idSlotType")] public int idSlotType;

    /// <summary>The player rank from which on it can be had.</summary>
    [DBField("requiredRank")] public int requiredRank;

    [DBField("code")] public string code = "";
    [DBField("name")] public string name = "";
    [DBField("description")] public string description = "";
    [DBField("cost")] public int cost;

    /// <summary>For <see cref="DBItemType.ConvertHardToSoftCurrency"/>, the cash paid per unit.</summary>
    [DBField("cardCost")] public int cardCost;

    [DBField("idMoneyType")] public int idMoneyType;

    /// <summary>Neither sold nor won nor listed yet.</summary>
    [DBField("isHidden")] public bool isHidden;

    [DBField("orderNum")] public int orderNum;
    [DBField("idItemRarity")] public int rarity;

    /// <summary>0 for none.</summary>
    [DBField("collection")] public int collectionId;

    public DBItemType ItemType
    {
        get => (DBItemType)idItemType;
        set => idItemType = (int)value;
    }

    public SlotType SlotType
    {
        get => (SlotType)idSlotType;
        set => idSlotType = (int)value;
    }

    public MoneyType MoneyType
    {
        get => (MoneyType)idMoneyType;
        set => idMoneyType = (int)value;
    }

    /// <summary>The currency that it is; None for a thing, which has its price in <see cref="MoneyType"/>.</summary>
    public MoneyType Money => ItemType == DBItemType.Resource ? MoneyType : MoneyType.None;

    public ItemRarity ItemRarity
    {
        get => (ItemRarity)rarity;
        set => rarity = (int)value;
    }

    public int Cost
    {
        get => cost;
        set => cost = value;
    }

    /// <summary>What this is a level of; null for all but weapons.</summary>
    public WeaponRecord? Weapon => DBManager.weaponUpgradeTable.GetRecordByItemId(id)?.weaponRecord;

    /// <summary>What this is a level of; null for all but armour.</summary>
    public ArmorRecord? Armor => DBManager.armorUpgradeTable.GetRecordByItemId(id)?.armorRecord;

    /// <summary>The rarity in words: "Polar Aurora".</summary>
    public string ItemRarityName
    {
        get
        {
            var words = new StringBuilder();
            foreach (var letter in ItemRarity.ToString())
            {
                if (char.IsUpper(letter) && words.Length > 0)
                    words.Append(' ');
                words.Append(letter);
            }

            return words.ToString();
        }
    }
}
