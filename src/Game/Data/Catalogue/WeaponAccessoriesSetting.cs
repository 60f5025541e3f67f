namespace Sixfold.Game.Data;

/// <summary>A charm, crosshair or reticle that settings name.</summary>
public sealed class WeaponAccessoriesSetting : DBSetting
{
    /// <summary>The id of the record, not of its item.</summary>
    public int id => record.id;

    public ItemSetting item => ItemSetting.Parse(code);

    public WeaponAccessoriesRecord record => Missing(DBManager.weaponAccessoriesTable.GetRecordByItemId(ItemId), code);

    public static WeaponAccessoriesSetting Parse(string code, IFormatProvider? provider = null) => Known<WeaponAccessoriesSetting>.Get(code);
}
