namespace Sixfold.Game.Data;

/// <summary>A case that settings name.</summary>
public sealed class ChestSetting : DBSetting
{
    /// <summary>The id of the record, not of its item.</summary>
    public int id => record.id;

    public ItemSetting item => ItemSetting.Parse(code);

    public ChestRecord record => Missing(DBManager.chestTable.GetRecordByItemId(ItemId), code);

    public static ChestSetting Parse(string code, IFormatProvider? provider = null) => Known<ChestSetting>.Get(code);
}
