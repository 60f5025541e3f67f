using System.Data;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// A table kept in SQLite as one row per record and stored field. A user table also keeps hash rows that show
/// whether something else wrote to it: "h_" + field beside a protected value, "prc" per record, and "rc" at id 0.
/// </summary>
public abstract partial class WriteableDBTable : DBTable
{
    public const int META_RECORD_ID = 0;
    public const string RECORD_COUNT_HASH_FIELD_NAME = "rc";
    public const string PFC_HASH_FIELD_NAME = "prc";
    public const string HASH_PREFIX = "h_";

    protected int maxId;

    /// <summary>The table stays on this device: not part of the profile copy, and its writes don't ask for an upload.</summary>
    protected bool notStoreOnServer;

    protected readonly bool checkRecordsHash;

    // The text last read or written per record and field; a save writes what differs from it.
    private readonly Dictionary<int, Dictionary<string, string>> lastSavedRecordFields = [];
    private DBRowStore? rowStore;

    protected WriteableDBTable(
        SqliteConnection? database, string tableName, Type rowType, bool useTableHash, bool loadFromDisk, bool checkHash)
        : base(database, tableName, rowType, loadFromDisk, useTableHash)
    {
        checkRecordsHash = checkHash;
        if (database == null || database != UserDBManager.database)
            return;

        UserDBManager.initedTables.RemoveAll(table => table.TableName == tableName);
        UserDBManager.initedTables.Add(this);
    }

    public bool NotStoreOnServer => notStoreOnServer;

    /// <summary>False for tables that are only read, which then need not remember what was in the database.</summary>
    protected virtual bool IsSavedBack => true;

    private bool IsOpen => _database?.State == ConnectionState.Open;

    /// <summary>What waits for the end of a match is noted in the journal.</summary>
    internal bool IsJournaled => UserDBManager.WasInited && _database == UserDBManager.database;

    private bool IsPartOfProfile => !notStoreOnServer && _database != null && _database == UserDBManager.database;

    private DBRowStore Rows => rowStore ??= new DBRowStore(_database!, TableName);

    /// <summary>Makes a record and adds it to the table; nothing is written until it is saved.</summary>
    /// <param name="targetObjectId">The new record's id, or -1 for the next free one.</param>
    public WriteableDBRecord MakeWritableRecord(int targetObjectId)
    {
        var record = (WriteableDBRecord)MakeRecord();
        record.id = targetObjectId == -1 ? maxId + 1 : targetObjectId;
        maxId = Math.Max(maxId, record.id);
        recordById.Add(record.id, record);
        records.Add(record);
        return record;
    }

    public T MakeNewObject<T>() where T : WriteableDBRecord => (T)MakeWritableRecord(-1);

    public T MakeNewObject<T>(int id) where T : WriteableDBRecord => (T)MakeWritableRecord(id);

    public T? GetObjectById<T>(int id) where T : WriteableDBRecord => GetRecordById<T>(id);

    /// <param name="index">From 0, in the order of the list.</param>
    public T GetObjectByIndex<T>(int index) where T : WriteableDBRecord => (T)records[index];

    /// <summary>New records get ids above all that the database holds.</summary>
    public void UpdateMaxId() => maxId = Math.Max(maxId, Rows.GetMaxId());

    /// <summary>Writes the record's fields, all or those whose text changed. Does nothing while the database is closed.</summary>
    public void SaveObject(WriteableDBRecord record, bool saveOnlyChanged)
    {
        if (!IsOpen)
            return;

        if (IsPartOfProfile)
            UserDBManager.AskForUpload();
        var changed = GetChanges(record, saveOnlyChanged);
        if (changed.Count == 0)
            return;

        // The revision is a field of the profile's record, which may be the one being saved.
        if (IsPartOfProfile && UserDBManager.RaiseRevision(record))
            changed = GetChanges(record, saveOnlyChanged);
        Write(() => WriteRecord(record.id, changed));
    }

    public void DeleteObject(int id)
    {
        if (!recordById.Remove(id, out var record))
            return;

        records.Remove(record);
        OnRemoved((WriteableDBRecord)record);
        lastSavedRecordFields.Remove(id);
        if (IsOpen)
        {
            Write(() => DBTransaction.Run(_database!, () =>
            {
                Rows.Delete(id);
                WriteRecordCount();
            }));
        }

        if (!IsPartOfProfile)
            return;
        UserDBManager.AskForUpload();
        UserDBManager.RaiseRevision(null);
    }

    /// <summary>Removes every record. Doesn't ask for an upload.</summary>
    public void DeleteAll()
    {
        if (IsOpen)
        {
            DBTransaction.Run(_database!, () =>
            {
                Rows.DeleteAll();
                WriteRecordCount();
            });
        }

        ClearRecords();
        lastSavedRecordFields.Clear();
    }

    /// <summary>Remembers the records as they are, whatever the database holds.</summary>
    /// <returns>Puts them back: the same objects with the same values.</returns>
    internal Action Remember()
    {
        var before = records.ConvertAll(record => (Record: record, Values: fieldNames.ConvertAll(name => fields[name].info.GetValue(record))));
        return () =>
        {
            ClearRecords();
            foreach (var (record, values) in before)
            {
                for (var i = 0; i < values.Count; i++)
                    fields[fieldNames[i]].info.SetValue(record, values[i]);
                AddRecord(record);
            }

            OnImportFromJsonComplete();
        };
    }

    /// <summary>Puts the table as it is in the place of all its rows. The caller holds the transaction.</summary>
    internal void WriteAll()
    {
        Rows.DeleteAll();
        lastSavedRecordFields.Clear();
        foreach (var record in records)
        {
            var values = GetChanges(record, false);
            WriteFields(record.id, values, isNewRecord: false);
            lastSavedRecordFields[record.id] = new(values);
        }

        WriteRecordCount();
    }

    public virtual void ReInit()
    {
    }

    protected virtual void OnRemoved(WriteableDBRecord record)
    {
    }

    /// <summary>Empties the table's memory; the database keeps what it has.</summary>
    protected virtual void ClearRecords()
    {
        records.Clear();
        recordById.Clear();
    }

    protected virtual void OnImportFromJsonComplete()
    {
    }

    /// <summary>SHA-1 of the text as 40 lower-case hex digits.</summary>
    public static string GetHash(SHA1 provider, string input) =>
        Convert.ToHexStringLower(provider.ComputeHash(Encoding.UTF8.GetBytes(input)));

    protected override void LoadTestData()
    {
        base.LoadTestData();
        lastSavedRecordFields.Clear();
        if (IsOpen)
            Rows.CreateTable();
    }

    protected override void LoadDataFromDisk()
    {
        Rows.CreateTable();
        UpdateMaxId();
        var rows = Rows.ReadAll();
        lastSavedRecordFields.Clear();
        CheckRecordCount(rows);

        for (var start = 0; start < rows.Count;)
        {
            var end = start + 1;
            while (end < rows.Count && rows[end].Id == rows[start].Id)
                end++;
            if (rows[start].Id != META_RECORD_ID)
                AddRecord(ReadRecord(CollectionsMarshal.AsSpan(rows)[start..end]));
            start = end;
        }

        OnLoadDataFromDiskComplete(false);
        ParsedPercent = 1;
    }

    private WriteableDBRecord ReadRecord(ReadOnlySpan<DBRow> rows)
    {
        var record = (WriteableDBRecord)MakeRecord();
        var id = rows[0].Id;
        var saved = IsSavedBack ? lastSavedRecordFields[id] = new Dictionary<string, string>(rows.Length) : null;

        foreach (var (_, name, value) in rows)
        {
            if (name.StartsWith(HASH_PREFIX, StringComparison.Ordinal))
            {
                wasAbuseChange |= !Contains(rows, name[HASH_PREFIX.Length..]);
                continue;
            }

            if (!fields.TryGetValue(name, out var field))
                continue;

            var text = value;
            if (protectedHashFields.TryGetValue(name, out var rollback) && !Contains(rows, HASH_PREFIX + name))
            {
                wasAbuseChange = true;
                UserDBManager.wasCheated = true;
                text = rollback;
            }

            field.SetText(record, text);
            if (saved != null)
                saved[name] = text;
        }

        // The rows' own id holds, whatever a changed file says in the value beside it.
        record.id = id;
        return record;
    }

    private static bool Contains(ReadOnlySpan<DBRow> rows, string field)
    {
        foreach (var row in rows)
        {
            if (row.Field == field)
                return true;
        }

        return false;
    }

    // The player's own tables outlast a disk that refuses a write.
    private void Write(Action write)
    {
        if (_database == UserDBManager.database)
            UserDBManager.Write(write);
        else
            write();
    }

    private void WriteRecord(int id, List<KeyValuePair<string, string>> changed)
    {
        var isNew = !lastSavedRecordFields.TryGetValue(id, out var saved);
        saved ??= [];
        DBTransaction.Run(_database!, () => WriteFields(id, changed, isNew));
        foreach (var (name, text) in changed)
            saved[name] = text;
        lastSavedRecordFields[id] = saved;
    }

    private void WriteFields(int id, List<KeyValuePair<string, string>> changed, bool isNewRecord)
    {
        var isNewlyProtected = false;
        foreach (var (name, text) in changed)
        {
            Rows.Write(id, name, text);
            if (protectedHashFields.ContainsKey(name))
                isNewlyProtected |= Rows.Write(id, HASH_PREFIX + name, Hash(text + name));
        }

        // The count in this hash has always been 0; files in use depend on it.
        if (useTableHash && isNewlyProtected)
            Rows.Write(id, PFC_HASH_FIELD_NAME, Hash($"0{id}{TableName}"));
        if (isNewRecord)
            WriteRecordCount();
    }

    private void WriteRecordCount()
    {
        if (useTableHash)
            Rows.Write(META_RECORD_ID, RECORD_COUNT_HASH_FIELD_NAME, HashOfCount(Rows.CountRecords()));
    }

    private void CheckRecordCount(List<DBRow> rows)
    {
        if (!useTableHash)
            return;

        var count = rows.Select(row => row.Id).Distinct().Count(id => id != META_RECORD_ID);
        var stored = rows.Find(row => row is { Id: META_RECORD_ID, Field: RECORD_COUNT_HASH_FIELD_NAME }).Value;
        wasAbuseChange |= count != 0 && stored != HashOfCount(count);
    }

    private string HashOfCount(int count) => Hash($"{count}{TableName}");

    private string Hash(string text) => GetHash(provider, text + App.DeviceId);

    /// <summary>The stored fields whose text differs from what the database holds, or all.</summary>
    private List<KeyValuePair<string, string>> GetChanges(DBRecord record, bool onlyChanged)
    {
        var saved = onlyChanged ? lastSavedRecordFields.GetValueOrDefault(record.id) : null;
        var changes = new List<KeyValuePair<string, string>>();
        foreach (var name in fieldNames)
        {
            if (fields[name].GetText(record) is { } text && (saved == null || !saved.TryGetValue(name, out var last) || last != text))
                changes.Add(new(name, text));
        }

        return changes;
    }
}
