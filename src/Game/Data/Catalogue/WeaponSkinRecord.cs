namespace Sixfold.Game.Data;

/// <summary>A paint of one weapon: materials for some of its meshes.</summary>
public sealed partial class WeaponSkinRecord : WriteableDBRecord
{
    [DBField("skinId", 0, true, "0", true)] public int skinId;
    [DBField("itemId")] public int itemId;
    [DBField("weaponRecordId")] public int weaponRecordId;

    /// <summary>The paint the weapon comes in.</summary>
    [DBField("isDefault")] public bool isDefault;

    [DBField("skinIcon", 0, true, "", true)] public string skinIcon = "";
    [DBField("meshIndexList", 0, true, "", true)] public string meshIndexList = "";
    [DBField("materialList", 0, true, "", true)] public string materialList = "";

    [DBLink(typeof(ItemTable), "itemId", "id")] public ItemRecord? item;
    [DBLink(typeof(WeaponTable), "weaponRecordId", "id")] public WeaponRecord? weapon;
}
