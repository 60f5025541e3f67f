using System.Text;
using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// Notes what waits for the end of a match, so that it survives when the program is stopped before. Each line holds all of it
/// behind a hash, and the last sound line counts: what belongs together is in one line or in none. Each begins with the line's end,
/// so that one cut short costs only itself.
/// </summary>
internal static class MatchJournal
{
    private static readonly PerWorld<State> state = new(static () => new State());

    private static State own => state.Value;

    private static string FilePath => Path.Combine(UserDBManager.Folder, "user.journal");

    /// <summary>
    /// The notes tell only what the database lacks, so they fit no older copy of it: what was bought since then would be paid and missing.
    /// So the good copy is made anew, and whichever of the two the next start finds sound, nothing is lost.
    /// </summary>
    public static void Begin()
    {
        if (own.HasBegun)
            return;
        UserDBManager.KeepGoodCopy();
        own.HasBegun = true;
    }

    /// <summary>Call <see cref="Begin"/> before the first of these changes.</summary>
    public static void Note(IEnumerable<WriteableDBRecord> waiting)
    {
        var entries = waiting
            .Where(record => record.Table.IsJournaled)
            .Select(record => new Entry(record.Table.TableName, record.id, record.Table.GetUnsaved(record)))
            .Where(entry => entry.Fields!.Count > 0)
            .Concat(own.Deleted.Select(deleted => new Entry(deleted.Table, deleted.Id, null)))
            .ToList();
        entries.AddRange(own.Left.Where(left => !entries.Exists(entry => (entry.Table, entry.Id) == (left.Table, left.Id))));
        var text = JsonSerializer.Serialize(entries);
        if (text != own.LastLine && (entries.Count > 0 || own.LastLine.Length > 0))
            Write(text);
    }

    /// <summary>Notes in the next line that a record was deleted, so that it doesn't come back.</summary>
    public static void Forget(WriteableDBTable table, int id) => own.Deleted.Add((table.TableName, id));

    /// <summary>Call it once everything noted is in the database.</summary>
    public static void Clear()
    {
        try
        {
            SafeFile.Delete(FilePath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A virus scanner may hold the file. At the next start its notes would take back all that came after them, so a line without any ends them.
            Log.Exception(error, "deleting the journal of the match");
            Write("[]");
        }

        Close();
    }

    /// <summary>Closes the file and keeps its notes for the next start.</summary>
    public static void Close()
    {
        own.Dispose();
        own.Deleted.Clear();
        own.Left.Clear();
        own.LastLine = "";
        own.HasBegun = false;
    }

    /// <summary>Brings what the last run left behind into the tables.</summary>
    public static void Replay(IReadOnlyCollection<WriteableDBTable> tables)
    {
        if (!File.Exists(FilePath))
            return;

        // A start right into a fight has noted the new tables already, and Windows reads no file that is open for writing.
        own.Dispose();
        var entries = new Dictionary<(string, int), Entry>();
        foreach (var line in Encoding.UTF8.GetString(SafeFile.Read(FilePath)).Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!TryRead(line, entries))
                Log.Error("The journal of the last match has a damaged line, which is left out.");
        }

        // What was used up and got again is a new record. There is no room for it while the old one is there.
        foreach (var entry in entries.Values.OrderBy(static entry => entry.Fields is not null))
        {
            var table = tables.FirstOrDefault(table => table.TableName == entry.Table);
            if (entry.Fields is null)
                table?.DeleteObject(entry.Id);
            else
                table?.Restore(entry.Id, entry.Fields);
        }

        Log.Info($"The last match ended early; {entries.Count} records were brought up to date from its journal.");
        if (UserDBManager.IsBehind)
            own.Left.AddRange(entries.Values);
        else
            Clear();
    }

    private static void Write(string text)
    {
        try
        {
            own.File ??= new FileStream(FilePath, FileMode.Append, FileAccess.Write, FileShare.Read | FileShare.Delete, bufferSize: 0);
            own.File.Write(Encoding.UTF8.GetBytes($"\n{Hash(text)} {text}"));
            own.LastLine = text;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Nothing is lost yet: the records themselves still wait for the end of the match.
            Log.Exception(error, "writing the journal of the match");
        }
    }

    private static bool TryRead(string line, Dictionary<(string, int), Entry> entries)
    {
        var space = line.IndexOf(' ');
        if (space <= 0 || Hash(line[(space + 1)..]) != line[..space])
            return false;

        // Older journals have a line for each record.
        var text = line[(space + 1)..];
        var isWhole = text.StartsWith('[');
        if (isWhole)
            entries.Clear();
        foreach (var entry in isWhole ? JsonSerializer.Deserialize<Entry[]>(text)! : [JsonSerializer.Deserialize<Entry>(text)!])
            entries[(entry.Table, entry.Id)] = entry;
        return true;
    }

    private static string Hash(string text)
    {
        using var provider = System.Security.Cryptography.SHA1.Create();
        return WriteableDBTable.GetHash(provider, text + App.DeviceId);
    }

    /// <param name="Fields">Null when the record was deleted.</param>
    private sealed record Entry(string Table, int Id, Dictionary<string, string>? Fields);

    private sealed class State : IDisposable
    {
        public readonly HashSet<(string Table, int Id)> Deleted = [];

        /// <summary>Entries of the last run, kept as long as the disk refuses to store them.</summary>
        public readonly List<Entry> Left = [];

        public string LastLine = "";
        public bool HasBegun;
        public FileStream? File;

        public void Dispose()
        {
            File?.Dispose();
            File = null;
        }
    }
}
