using System.Collections;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

// The profile as one body that the backend keeps a copy of.
public static partial class UserDBManager
{
    /// <summary>The tables of the profile by name, each a list of records.</summary>
    public static JsonObject ExportToJSON()
    {
        isRevisionRaised = false;
        var body = new JsonObject();
        foreach (var table in initedTables.Where(table => !table.NotStoreOnServer))
            body.Add(table.TableName, table.ExportToJSON());
        return body;
    }

    /// <summary>Makes the body of the profile copy, spread over frames so that none takes long.</summary>
    public static IEnumerator DoSaveToBytes(Action<byte[]>? onSaveSucces, Action? onSaveFail)
    {
        var body = ExportToJSON();
        yield return null;
        var text = body.ToJsonString();
        yield return null;
        var bytes = Encoding.UTF8.GetBytes(text);
        yield return null;
        bytes = Gzip.Pack(bytes);
        yield return null;
        onSaveSucces?.Invoke(bytes);
    }

    /// <summary>The same at once, for the end of the program.</summary>
    public static byte[] SaveToBytes() => Gzip.Pack(Encoding.UTF8.GetBytes(ExportToJSON().ToJsonString()));

    /// <summary>
    /// Puts a profile copy in the place of everything on this device. One that is damaged changes nothing and is logged.
    /// Without bytes nothing happens.
    /// </summary>
    /// <exception cref="SqliteException">The disk refuses it. Nothing has changed.</exception>
    public static bool ApplyUserProfile(byte[]? bytes)
    {
        if (bytes is not { Length: > 0 })
            return false;

        try
        {
            using var body = JsonDocument.Parse(Gzip.Unpack(bytes));
            ImportFromJSON(body.RootElement);
            userFriends.RemoveExpiredRecords();
            return true;
        }
        catch (Exception error) when (error is InvalidDataException or JsonException)
        {
            Log.Error("Apply user profile error!");
            Log.Error("Apply user profile exception: " + error.Message);
            return false;
        }
    }

    /// <summary>Replaces the whole profile or nothing.</summary>
    /// <exception cref="JsonException">The body is damaged.</exception>
    public static void ImportFromJSON(JsonElement body)
    {
        if (body.ValueKind != JsonValueKind.Object)
            throw new JsonException("The profile is no object.");

        var replacements = Read(body);
        if (!replacements[user].Exists(record => record.id == UserTable.PlayerRecordId))
            throw new JsonException("The profile has no player.");

        Replace(replacements);
    }

    /// <summary>
    /// The profile to upload after the player has deleted the old one: empty, but it counts more than all copies of the old one.
    /// </summary>
    public static byte[] MakeDeletedProfile()
    {
        var former = user.Current;
        var record = new JsonObject
        {
            ["id"] = UserTable.PlayerRecordId,
            ["profileId"] = former.profileId ?? "",
            ["deletions"] = former.deletions + 1,
            ["revision"] = former.revision + 1,
            ["deviceChanges"] = former.deviceChanges ?? "",
            ["patches"] = former.patches ?? "",
        };
        return Gzip.Pack(Encoding.UTF8.GetBytes(new JsonObject { [user.TableName] = new JsonArray(record) }.ToJsonString()));
    }

    /// <summary>Deletes the player's profile here and, with the next upload, everywhere. At the next login the player is a new one.</summary>
    public static void StartNewProfile() => ApplyUserProfile(MakeDeletedProfile());

    /// <summary>Empties this device for the profile of another account. The profile that was here lives on in the old account.</summary>
    public static void LeaveProfile() =>
        Replace(initedTables.Where(table => table != userDevice).ToDictionary(table => table, _ => new List<WriteableDBRecord>()));

    private static Dictionary<WriteableDBTable, List<WriteableDBRecord>> Read(JsonElement body)
    {
        try
        {
            // What a body doesn't know is empty in it: nothing of the profile before may stay.
            return initedTables.Where(table => table != userDevice).ToDictionary(
                table => table,
                table => !table.NotStoreOnServer && body.TryGetProperty(table.TableName, out var list) ? table.ReadJSON(list) : []);
        }
        catch (InvalidOperationException error)
        {
            throw new JsonException("The profile has broken letters.", error);
        }
    }

    private static void Replace(Dictionary<WriteableDBTable, List<WriteableDBRecord>> replacements)
    {
        WriteableDBRecord.DropQueue();
        isReplacing = true;
        try
        {
            DBTransaction.Run(database!, () =>
            {
                foreach (var (table, records) in replacements)
                    table.ReplaceAll(records);
            });
            IsBehind = false;
        }
        catch
        {
            // The database has taken everything back; the tables must follow.
            BuildTables();
            throw;
        }
        finally
        {
            isReplacing = false;
        }

        NeedSaveToServer = isRevisionRaised = false;
        user.ApplyFirstInit();
        own.Value.TellReplaced();
    }
}
