using System.Collections;

namespace Sixfold.Game.Data;

/// <summary>A table of the player's own records, each found by a key of its own: an item, a weapon, a friend.</summary>
public abstract class UserKeyTable<TKey, TRecord>(string tableName, bool checkRecordsHash)
    : WriteableDBTable(UserDBManager.database, tableName, typeof(TRecord), true, true, checkRecordsHash), IEnumerable<TRecord>
    where TKey : notnull
    where TRecord : WriteableDBRecord
{
    private readonly Dictionary<TKey, TRecord> recordByKey = [];

    public TRecord? this[int index] => GetObjectByIndex<TRecord>(index);

    public new IEnumerator<TRecord> GetEnumerator()
    {
        foreach (var record in records)
            yield return (TRecord)record;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected abstract TKey GetKey(TRecord record);

    protected abstract void SetKey(TRecord record, TKey key);

    /// <summary>False for what no record can stand for; such rows are left out.</summary>
    protected abstract bool IsKey(TKey key);

    protected TRecord? Find(TKey key) => recordByKey.GetValueOrDefault(key);

    /// <summary>A new record, not saved yet.</summary>
    protected TRecord Make(TKey key)
    {
        var record = MakeNewObject<TRecord>();
        SetKey(record, key);
        recordByKey.Add(key, record);
        return record;
    }

    protected override void OnRemoved(WriteableDBRecord record) => recordByKey.Remove(GetKey((TRecord)record));

    protected override void ClearRecords()
    {
        base.ClearRecords();
        recordByKey.Clear();
    }

    /// <summary>Of two stored records with one key, the first counts.</summary>
    protected override void AddRecord(DBRecord record)
    {
        var key = GetKey((TRecord)record);
        if (IsKey(key) && recordByKey.TryAdd(key, (TRecord)record))
            base.AddRecord(record);
    }
}
