using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Sixfold.Game.Data;

// Records in other forms than rows: the profile copy and the journal.
public abstract partial class WriteableDBTable
{
    /// <summary>One object for each record, by stored names. Fields that hold null are left out.</summary>
    public JsonArray ExportToJSON()
    {
        var exported = new JsonArray();
        foreach (var record in records)
        {
            var json = new JsonObject();
            foreach (var name in fieldNames)
            {
                if (fields[name].info.GetValue(record) is { } value)
                    json.Add(name, ToJson(value));
            }

            exported.Add(json);
        }

        return exported;
    }

    /// <summary>Reads the records of a profile copy without changing anything yet. Elements without an id are left out.</summary>
    /// <exception cref="JsonException">The copy is damaged.</exception>
    internal List<WriteableDBRecord> ReadJSON(JsonElement array)
    {
        if (array.ValueKind != JsonValueKind.Array)
            throw new JsonException($"{TableName} is no list.");

        var read = new Dictionary<int, WriteableDBRecord>();
        foreach (var element in array.EnumerateArray())
        {
            if (element.ValueKind != JsonValueKind.Object)
                throw new JsonException($"{TableName} holds something that is no record.");
            if (!element.TryGetProperty("id", out var id))
                continue;
            if (id.ValueKind != JsonValueKind.Number || !id.TryGetInt32(out var number) || number <= META_RECORD_ID || read.ContainsKey(number))
                throw new JsonException($"{TableName} holds a record with the id {id}.");

            var record = (WriteableDBRecord)MakeRecord();
            record.id = number;
            foreach (var name in fieldNames)
            {
                if (name != "id" && element.TryGetProperty(name, out var member))
                    fields[name].SetText(record, ToText(member, name));
            }

            read.Add(number, record);
        }

        return [.. read.Values];
    }

    /// <summary>Puts these records in the place of all others. The caller holds the transaction.</summary>
    internal void ReplaceAll(IEnumerable<WriteableDBRecord> replacement)
    {
        DeleteAll();
        foreach (var record in replacement)
        {
            maxId = Math.Max(maxId, record.id);
            AddRecord(record);
        }

        WriteAll();
        OnImportFromJsonComplete();
    }

    /// <summary>What a save of the record would write, by stored names.</summary>
    internal Dictionary<string, string> GetUnsaved(WriteableDBRecord record) => new(GetChanges(record, true));

    /// <summary>Takes over what <see cref="GetUnsaved"/> gave in an earlier run, into a record old or new.</summary>
    internal void Restore(int id, Dictionary<string, string> texts)
    {
        var known = GetRecordById<WriteableDBRecord>(id);
        var record = known ?? (WriteableDBRecord)MakeRecord();
        foreach (var (name, text) in texts)
        {
            if (fields.TryGetValue(name, out var field))
                field.SetText(record, text);
        }

        record.id = id;
        maxId = Math.Max(maxId, id);
        if (known == null)
            AddRecord(record);
        SaveObject(record, true);
    }

    private static JsonNode? ToJson(object value) => value switch
    {
        int number => JsonValue.Create(number),
        long number => JsonValue.Create(number),
        bool flag => JsonValue.Create(flag),
        float or double or DateTime => JsonNode.Parse(DBText.Write(value)!),
        _ => JsonValue.Create(DBText.Write(value)),
    };

    private string ToText(JsonElement member, string name) => member.ValueKind switch
    {
        JsonValueKind.String => member.GetString()!,
        JsonValueKind.Number => member.GetRawText(),
        JsonValueKind.True or JsonValueKind.False => member.GetBoolean().ToString(CultureInfo.InvariantCulture),
        _ => throw new JsonException($"{TableName} holds a record whose {name} is a {member.ValueKind}."),
    };
}
