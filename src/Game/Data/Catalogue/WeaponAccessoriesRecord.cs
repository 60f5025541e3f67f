namespace Sixfold.Game.Data;

/// <summary>A charm, crosshair, reticle or other thing put on weapons.</summary>
public sealed class WeaponAccessoriesRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;
    [DBField("accessoriesId", 0, true, "0", true)] public int accessoriesId;
    [DBField("typeIndex", 0, true, "0", true)] public int typeIndex;
    [DBField("accessoriesPath", 0, true, "", true)] public string accessoriesPath = "";
    [DBField("accessoriesObject", 0, true, "", true)] public string accessoriesObject = "";
    [DBField("forClasses", 0, true, "", true)] public string forClasses = "";

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;

    /// <summary>The weapon classes it fits, as a new list.</summary>
    public List<WeaponClass> ForClasses => NumberList.Read(forClasses).ConvertAll(number => (WeaponClass)number);
}
