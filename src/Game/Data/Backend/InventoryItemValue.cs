namespace Sixfold.Game.Data;

/// <summary>A change to the number of an item. Disabled, it takes the item away.</summary>
public sealed class InventoryItemValue : IntValue
{
    public bool wasHave;
    public int oldValue;
    public int itemID;

    public int GetUpdatedValue() => GetUpdatedValue(oldValue);
}
