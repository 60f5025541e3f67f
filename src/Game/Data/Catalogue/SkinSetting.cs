namespace Sixfold.Game.Data;

/// <summary>A piece of clothing that settings name.</summary>
public sealed class SkinSetting : DBSetting
{
    /// <summary>The id of the record, not of its item.</summary>
    public int id => record.id;

    public ItemSetting item => ItemSetting.Parse(code);

    public SkinRecord record => Missing(DBManager.skinTable.GetRecordByItemId(ItemId), code);

    public static SkinSetting Parse(string code, IFormatProvider? provider = null) => Known<SkinSetting>.Get(code);
}
