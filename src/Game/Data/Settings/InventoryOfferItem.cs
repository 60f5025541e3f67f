namespace Sixfold.Game.Data;

/// <summary>An item that an offer holds.</summary>
public sealed class InventoryOfferItem
{
    private int number = 1;

    public ItemSetting? item;
    public int itemId;

    /// <summary>In the catalogue, whichever of the two names it.</summary>
    public int ItemId => item?.id ?? itemId;

    /// <summary>At least 1, whatever was written.</summary>
    [Engine.Authored]
    public int count
    {
        get => number;
        set => number = Math.Max(1, value);
    }
}
