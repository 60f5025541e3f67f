using System.Text;
using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// Notes what waits for the end of a match, so that it survives when the program is stopped before. Each line holds a
/// record's unsaved fields behind a hash; the last line about a record counts. Each begins with the line's end, so that
/// one cut short costs only itself.
/// </summary>
internal static class MatchJournal
{
    private static readonly PerWorld<Dictionary<(string Table, int Id), string>> written = new(static () => []);
    private static readonly PerWorld<FileStream?> stream = new();

    private static Dictionary<(string Table, int Id), string> lastLines => written.Value;

    private static ref FileStream? file => ref stream.Value;

    private static string FilePath => Path.Combine(UserDBManager.Folder, "user.journal");

    public static void Note(WriteableDBTable table, WriteableDBRecord record) => Write(new Entry(table.TableName, record.id, table.GetUnsaved(record)));

    /// <summary>A record that is gone for good must not come back.</summary>
    public static void NoteDeletion(WriteableDBTable table, int id)
    {
        if (lastLines.ContainsKey((table.TableName, id)))
            Write(new Entry(table.TableName, id, null));
    }

    /// <summary>The database has it all.</summary>
    public static void Clear()
    {
        Close();
        if (File.Exists(FilePath))
            File.Delete(FilePath);
    }

    /// <summary>What is noted stays for the next start.</summary>
    public static void Close()
    {
        lastLines.Clear();
        file?.Dispose();
        file = null;
    }

    /// <summary>Brings what the last run left behind into the tables.</summary>
    public static void Replay(IReadOnlyCollection<WriteableDBTable> tables)
    {
        if (!File.Exists(FilePath))
            return;

        var entries = new Dictionary<(string, int), Entry>();
        foreach (var line in File.ReadLines(FilePath).Where(line => line.Length > 0))
        {
            if (Read(line) is { } entry)
                entries[(entry.Table, entry.Id)] = entry;
            else
                Log.Error("The journal of the last match has a damaged line, which is left out.");
        }

        foreach (var entry in entries.Values)
        {
            if (entry.Fields != null)
                tables.FirstOrDefault(table => table.TableName == entry.Table)?.Restore(entry.Id, entry.Fields);
        }

        Log.Info($"The last match ended early; {entries.Count} records were brought up to date from its journal.");
        Clear();
    }

    private static void Write(Entry entry)
    {
        var text = JsonSerializer.Serialize(entry);
        if (lastLines.TryGetValue((entry.Table, entry.Id), out var last) ? last == text : entry.Fields is { Count: 0 })
            return;

        try
        {
            file ??= new FileStream(FilePath, FileMode.Append, FileAccess.Write, FileShare.Read | FileShare.Delete, bufferSize: 0);
            file.Write(Encoding.UTF8.GetBytes($"\n{Hash(text)} {text}"));
            lastLines[(entry.Table, entry.Id)] = text;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The record itself still waits for the end of the match.
            Log.Exception(error, "writing the journal of the match");
        }
    }

    private static Entry? Read(string line)
    {
        var space = line.IndexOf(' ');
        return space > 0 && Hash(line[(space + 1)..]) == line[..space] ? JsonSerializer.Deserialize<Entry>(line[(space + 1)..]) : null;
    }

    private static string Hash(string text)
    {
        using var provider = System.Security.Cryptography.SHA1.Create();
        return WriteableDBTable.GetHash(provider, text + App.DeviceId);
    }

    /// <param name="Fields">Null when the record was deleted.</param>
    private sealed record Entry(string Table, int Id, Dictionary<string, string>? Fields);
}
