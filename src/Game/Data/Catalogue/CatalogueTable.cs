using System.Collections;

namespace Sixfold.Game.Data;

/// <summary>A table of the catalogue: loaded once, never changed, with its records found by the item they belong to.</summary>
public abstract class CatalogueTable<T>(string tableName, bool loadFromDisk, bool checkRecordsHash)
    : WriteableDBTable(DBManager.database, tableName, typeof(T), false, loadFromDisk, checkRecordsHash), IEnumerable<T>
    where T : WriteableDBRecord
{
    private readonly Dictionary<int, T> recordByItemId = [];

    protected override bool IsSavedBack => false;

    /// <summary>The first record of this item, or null.</summary>
    public T? GetRecordByItemId(int idItem) => recordByItemId.GetValueOrDefault(idItem);

    public new IEnumerator<T> GetEnumerator()
    {
        foreach (var record in records)
            yield return (T)record;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The item a record belongs to; 0 for none. Asked while the table loads.</summary>
    protected abstract int ItemIdOf(T record);

    protected override void AddRecord(DBRecord record)
    {
        base.AddRecord(record);
        recordByItemId.TryAdd(ItemIdOf((T)record), (T)record);
    }
}
