namespace Sixfold.Game.Data;

/// <summary>A level of a weapon that settings name.</summary>
public sealed class WeaponSetting : DBSetting
{
    /// <summary>The id of the record, not of its item.</summary>
    public int id => record.id;

    public ItemSetting item => ItemSetting.Parse(code);

    public WeaponUpgradeRecord record => Missing(DBManager.weaponUpgradeTable.GetRecordByItemId(ItemId), code);

    public static WeaponSetting Parse(string code, IFormatProvider? provider = null) => Known<WeaponSetting>.Get(code);
}
