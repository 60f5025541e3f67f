using System.Collections;
using System.Reflection;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// A table of typed records with an index by id. The record type declares its stored fields and its links to other
/// tables by attributes on its public fields.
/// </summary>
public abstract class DBTable : IEnumerable
{
    /// <summary>The value behind the rollback text "MaxDateTime".</summary>
    public static readonly DateTime MaxFutureDateTime = new(3000, 12, 31);

    protected readonly SqliteConnection? _database;
    protected readonly Type rowType;
    protected readonly bool useTableHash;
    protected readonly Dictionary<int, DBRecord> recordById = [];
    protected List<DBRecord> records = [];
    protected bool wasAbuseChange;

    private readonly string _tableName;
    private readonly DBRecordType description;
    private SHA1? _provider;

    /// <summary>Loads the table within the call, from the database or else from its test data, and registers it.</summary>
    protected DBTable(SqliteConnection? database, string tableName, Type rowType, bool loadFromDisk, bool useTableHash)
    {
        _database = database;
        _tableName = tableName;
        this.rowType = rowType;
        this.useTableHash = useTableHash;
        description = DBRecordType.Of(rowType);

        if (loadFromDisk)
            LoadDataFromDisk();
        else
            LoadTestData();

        // A table that is built anew takes the place of the one before.
        DBManager.initedTables.RemoveAll(table => table.GetType() == GetType());
        DBManager.initedTables.Add(this);
    }

    public string TableName => _tableName;

    /// <summary>Stored names in declaration order, the inherited "id" last.</summary>
    protected List<string> fieldNames => description.FieldNames;

    protected Dictionary<string, DBFieldInfo> fields => description.Fields;

    /// <summary>Stored name of each protected field, and the text it falls back to.</summary>
    protected Dictionary<string, string> protectedHashFields => description.ProtectedFields;

    protected SHA1 provider => _provider ??= SHA1.Create();

    protected HashSet<string> serverReportFields => description.ServerReportFields;

    public List<DBRecord> Records
    {
        get => records;
        set => records = value;
    }

    /// <summary>True when the stored rows were changed by something other than this program.</summary>
    public bool WasAbuseChange => wasAbuseChange;

    /// <summary>0 while the table is being built, 1 once it is loaded.</summary>
    public float ParsedPercent { get; set; }

    public int Count => records.Count;

    /// <summary>A new record that belongs to this table but isn't in it yet.</summary>
    public DBRecord MakeRecord()
    {
        var record = (DBRecord)Activator.CreateInstance(rowType)!;
        record._parentTable = this;
        return record;
    }

    public T? GetRecordById<T>(int id) where T : DBRecord =>
        recordById.TryGetValue(id, out var record) ? (T)record : null;

    public List<T> GetRecords<T>() where T : DBRecord
    {
        var typed = new List<T>(records.Count);
        foreach (var record in records)
            typed.Add((T)record);
        return typed;
    }

    /// <summary>Resolves the links that the record type declares. Every linked table must be loaded.</summary>
    public void ConnectTables()
    {
        foreach (var (member, linkedTable, localFieldName, remoteFieldName) in description.Links)
            Connect(member, linkedTable, localFieldName, remoteFieldName);
    }

    /// <summary>Seconds since the year 1, not since 1970, whatever the name says.</summary>
    public static double ConvertToUnixTimestamp(DateTime date) => date.Ticks / (double)TimeSpan.TicksPerSecond;

    /// <summary>The inverse of <see cref="ConvertToUnixTimestamp"/>.</summary>
    public static DateTime ConvertFromUnixTimestamp(double seconds) =>
        new((long)(seconds * TimeSpan.TicksPerSecond));

    protected virtual void LoadDataFromDisk()
    {
    }

    protected virtual void AddRecord(DBRecord record)
    {
        recordById.Add(record.id, record);
        records.Add(record);
    }

    protected virtual bool IsSkipThisRecord(DBRecord record) => false;

    /// <summary>Called after the last record of a load. Runs inside the base constructor.</summary>
    protected virtual void OnLoadDataFromDiskComplete(bool reinit)
    {
    }

    /// <summary>Fills a table that isn't read from a database. Runs inside the base constructor.</summary>
    protected virtual void LoadTestData()
    {
    }

    public virtual IEnumerator GetEnumerator() => records.GetEnumerator();

    private void Connect(FieldInfo member, Type linkedTable, string localFieldName, string remoteFieldName)
    {
        if (!fields.TryGetValue(localFieldName, out var local))
        {
            Log.Error($"Link error in table [{_tableName}]: connot find field {localFieldName}");
            return;
        }

        var targets = DBManager.initedTables.FindAll(table => table.GetType() == linkedTable);
        if (targets.Count != 1)
        {
            Log.Error($"Link error in table [{_tableName}]: connot find target table {linkedTable.Name}");
            return;
        }

        var target = targets[0];
        if (!target.fields.TryGetValue(remoteFieldName, out var remote))
        {
            Log.Error($"Link error in table [{_tableName}]: connot find remote field {remoteFieldName} in table {target.TableName}");
            return;
        }

        var matches = target.records.ToLookup(record => remote.info.GetValue(record));
        foreach (var record in records)
        {
            var found = matches[local.info.GetValue(record)];
            if (member.FieldType.IsArray)
                member.SetValue(record, ToArray(found, target.rowType));
            else
                member.SetValue(record, found.FirstOrDefault());
        }
    }

    private static Array ToArray(IEnumerable<DBRecord> found, Type type)
    {
        var list = found.ToArray();
        var typed = Array.CreateInstance(type, list.Length);
        Array.Copy(list, typed, list.Length);
        return typed;
    }
}
