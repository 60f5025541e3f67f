namespace Sixfold.Game.Data;

/// <summary>An item that settings name.</summary>
public sealed class ItemSetting : DBSetting
{
    public int id => ItemId;

    public DBItemType itemType => Item.ItemType;

    public SlotType slotType => Item.SlotType;

    public int requiredRank => Item.requiredRank;

    public string itemName => Item.name;

    public string itemDescription => Item.description;

    public int cardCost => Item.cardCost;

    public int cost => Item.cost;

    public MoneyType moneyType => Item.MoneyType;

    public ItemRarity itemRarity => Item.ItemRarity;

    public bool isHidden => Item.isHidden;

    public int orderNum => Item.orderNum;

    public static ItemSetting Parse(string code, IFormatProvider? provider = null) => Known<ItemSetting>.Get(code);
}
