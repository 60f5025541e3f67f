namespace Sixfold.Game.Data;

/// <summary>A named set of items.</summary>
public sealed class CollectionRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;
    [DBField("smallIconPath")] public string smallIconPath = "";
    [DBField("bigIconPath")] public string bigIconPath = "";
    [DBField("itemsIdsList")] public string itemsIdsList = "";

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;

    /// <summary>The ids of its items, as a new array.</summary>
    public int[] Content => NumberList.Read(itemsIdsList).ToArray();
}
