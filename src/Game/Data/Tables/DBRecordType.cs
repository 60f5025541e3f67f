using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Sixfold.Game.Data;

/// <summary>What a record type declares: its stored fields and its links. Read once per type.</summary>
internal sealed class DBRecordType
{
    private static readonly ConcurrentDictionary<Type, DBRecordType> Known = new();

    /// <summary>Stored names in declaration order, the inherited "id" last.</summary>
    public readonly List<string> FieldNames = [];

    public readonly Dictionary<string, DBFieldInfo> Fields = [];

    /// <summary>Stored name of each protected field, and the text it falls back to.</summary>
    public readonly Dictionary<string, string> ProtectedFields = [];

    public readonly HashSet<string> ServerReportFields = [];

    /// <summary>Single links first, then arrays.</summary>
    public readonly List<(FieldInfo Member, Type Table, string LocalField, string RemoteField)> Links = [];

    private DBRecordType(Type type)
    {
        var arrays = new List<(FieldInfo, Type, string, string)>();
        foreach (var member in PublicFields(type))
        {
            if (member.GetCustomAttribute<DBFieldAttribute>() is { } field)
                Add(member, field);
            else if (member.GetCustomAttribute<DBLinkAttribute>() is { } link)
                Links.Add((member, link.linkedTable, link.localFieldName, link.remoteFieldName));
            else if (member.GetCustomAttribute<DBLinkArrayAttribute>() is { } array)
                arrays.Add((member, array.linkedTable, array.localFieldName, array.remoteFieldName));
        }

        Links.AddRange(arrays);
    }

    public static DBRecordType Of(Type type) => Known.GetOrAdd(type, key => new DBRecordType(key));

    private void Add(FieldInfo member, DBFieldAttribute field)
    {
        FieldNames.Add(field.name);
        Fields.Add(field.name, new DBFieldInfo(member, field));
        if (field.serverReport)
            ServerReportFields.Add(field.name);
        if (!field.cheatProtected)
            return;

        ProtectedFields.Add(field.name, field.rollbackValue == "MaxDateTime"
            ? DBTable.ConvertToUnixTimestamp(DBTable.MaxFutureDateTime).ToString(CultureInfo.InvariantCulture)
            : field.rollbackValue);
    }

    // Reflection promises no order; the metadata token is the place in the source.
    private static IEnumerable<FieldInfo> PublicFields(Type type)
    {
        for (var level = type; level != null && level != typeof(object); level = level.BaseType)
        {
            var declared = level.GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly);
            foreach (var member in declared.OrderBy(member => member.MetadataToken))
                yield return member;
        }
    }
}
