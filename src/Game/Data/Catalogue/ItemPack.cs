namespace Sixfold.Game.Data;

/// <summary>An item and how many of it.</summary>
public sealed class ItemPack(ItemSetting? item, int count)
{
    public ItemSetting? item = item;
    public int count = count;

    public ItemPack() : this(null, 1)
    {
    }
}
