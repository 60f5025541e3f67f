namespace Sixfold.Game.Data;

/// <summary>
/// A catalogue entry as settings name it: by its item's name in the tables, such as "MP5", or "MP5+1" for a level above
/// the first. The same name gives the same object. What it stands for is looked up when it is used, since settings are
/// read before the catalogue is.
/// </summary>
public abstract class DBSetting
{
    public string code { get; private init; } = "";

    /// <summary>The item's id.</summary>
    protected int ItemId => Item.id;

    protected ItemRecord Item => DBManager.itemTable.GetRecordByCode(code)
        ?? throw new InvalidOperationException($"The settings name \"{code}\", which is not in the catalogue.");

    public override string ToString() => code;

    protected static T Missing<T>(T? record, string code) where T : DBRecord =>
        record ?? throw new InvalidOperationException($"The settings name \"{code}\", which is no {typeof(T).Name} of the catalogue.");

    /// <summary>Hands out one object per name.</summary>
    protected static class Known<T> where T : DBSetting, new()
    {
        private static readonly Dictionary<string, T> byCode = [];

        public static T Get(string code)
        {
            lock (byCode)
            {
                if (!byCode.TryGetValue(code, out var setting))
                    byCode.Add(code, setting = new T { code = code });
                return setting;
            }
        }
    }
}
