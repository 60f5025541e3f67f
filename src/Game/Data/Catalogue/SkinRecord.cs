namespace Sixfold.Game.Data;

/// <summary>A piece of a character's outfit.</summary>
public sealed partial class SkinRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;
    [DBField("skinType")] public int skinType;

    /// <summary>Name of its material, or of its model for masks and costumes; the same in lobby and match.</summary>
    [DBField("skinPrefab")] public string skinPrefab = "";

    /// <summary>Name of an effect template; may be empty.</summary>
    [DBField("skinFX")] public string skinFX = "";

    [DBField("skinIcon")] public string skinIcon = "";
    [DBField("skinClass")] public int idSkinClass;
    [DBField("requiredRank")] public int requiredRank;
    [DBField("meshIndexList", 0, true, "", true)] public string meshIndexList = "";
    [DBField("materialList", 0, true, "", true)] public string materialList = "";

    /// <summary>What its slot wears at first.</summary>
    [DBField("isDefault")] public bool isDefault;

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;

    public SkinClass SkinClass
    {
        get => (SkinClass)idSkinClass;
        set => idSkinClass = (int)value;
    }

    public string PrefabFullPath => $"{SkinTable.LobbySkinRootPath}/{SkinClass}/{skinPrefab}";

    public string IngamePrefabFullPath => $"{SkinTable.IngameSkinRootPath}/{SkinClass}/{skinPrefab}";

    /// <summary>Ends with the slot's name when there is no effect.</summary>
    public string FXFullPath => $"{SkinTable.SkinRootPath}/{SkinClass}{(skinFX.Length > 0 ? "/" : "")}{skinFX}";
}
