namespace Sixfold.Game.Data;

/// <summary>A weapon as a whole. Its id is also the id of its level 0 in <see cref="WeaponUpgradeTable"/>.</summary>
public sealed class WeaponRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;

    /// <summary>The item that counts its ammunition; 0 for none.</summary>
    [DBField("idItemAmmo")] public int idItemAmmo;

    [DBField("weaponName")] public string weaponName = "";
    [DBField("weaponType")] public int weaponType;

    /// <summary>Name of its template and of its sounds; empty for what nobody can hold.</summary>
    [DBField("weaponPrefab")] public string weaponPrefab = "";

    /// <summary>Folder and base name of its pictures and paints.</summary>
    [DBField("weaponIcon")] public string weaponIcon = "";

    [DBField("weaponClass")] public int idWeaponClass;
    [DBField("defaultReticleItemId")] public int defaultReticleItemId;
    [DBField("defaultCharmItemId")] public int defaultCharmItemId;
    [DBField("defaultCrosshairItemId")] public int defaultCrosshairItemId;
    [DBField("defaultSkinItemId")] public int defaultSkinItemId;

    /// <summary>Bots may carry it.</summary>
    [DBField("botEquip")] public bool botEquip;

    [DBField("idAimType")] public int idAimType;
    [DBField("canRunWithThisWeapon")] public bool canRunWithThisWeapon;
    [DBField("haveUniqIcon")] public bool haveUniqIcon;
    [DBField("haveGlow")] public bool haveGlow;

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;
    [DBLinkArray(typeof(WeaponUpgradeTable), "id", "idWeapon")] public WeaponUpgradeRecord[] weaponUpgrades = [];
    [DBLink(typeof(ItemTable), "idItemAmmo", "id")] public ItemRecord? itemAmmo;

    public WeaponClass WeaponClass
    {
        get => (WeaponClass)idWeaponClass;
        set => idWeaponClass = (int)value;
    }

    public WeaponAimType WeaponAim
    {
        get => (WeaponAimType)idAimType;
        set => idAimType = (int)value;
    }
}
