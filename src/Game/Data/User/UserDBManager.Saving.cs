using Microsoft.Data.Sqlite;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

// How changes reach the file, and what happens when the disk takes none.
public static partial class UserDBManager
{
    /// <summary>
    /// The disk refused a write, so the file lacks changes that the player has in memory. Each save tries to write them all.
    /// </summary>
    public static bool IsBehind
    {
        get => own.Value.IsBehind;
        private set => own.Value.IsBehind = value;
    }

    /// <summary>Inside <see cref="SaveTogether"/>.</summary>
    internal static bool IsTogether
    {
        get => own.Value.IsTogether;
        private set => own.Value.IsTogether = value;
    }

    /// <summary>Writes the saves that wait for the end of a match, or for room on the disk.</summary>
    public static void Flush()
    {
        if (IsBehind)
            Write(static () => { });
        WriteableDBRecord.Flush();
    }

    /// <summary>
    /// Makes changes that belong together. Memory, file and journal get all of them or none, when the action throws or the program is
    /// stopped meanwhile. The tables' listeners are called afterwards.
    /// </summary>
    public static void SaveTogether(Action change)
    {
        if (IsTogether || database == null)
        {
            change();
            return;
        }

        WriteableDBRecord.PrepareToWait();
        var restore = initedTables.ConvertAll(static table => table.Remember());
        var isWritten = false;
        IsTogether = true;
        try
        {
            isWritten = DBTransaction.Run(database, () =>
            {
                change();
                WriteableDBRecord.NoteWaiting();
                return !IsBehind;
            });
        }
        catch (SqliteException error)
        {
            Log.Exception(error, "saving the player's progress");
        }
        catch
        {
            own.Value.Untold.Clear();
            restore.ForEach(static table => table());
            // The revision was taken back with the rest.
            isRevisionRaised = false;
            own.Value.TellReplaced();
            throw;
        }
        finally
        {
            IsTogether = false;
            // Memory and file differ now, because one of the two couldn't be put back. The next save writes everything.
            IsBehind = !isWritten;
            if (IsBehind)
                Flush();
        }

        var untold = own.Value.Untold;
        own.Value.Untold = [];
        untold.ForEach(Tell);
    }

    /// <summary>Calls listeners once all changes that belong together are made. One that throws doesn't stop the rest.</summary>
    internal static void Tell(Action? listeners)
    {
        if (listeners is null)
            return;
        if (IsTogether)
        {
            own.Value.Untold.Add(listeners);
            return;
        }

        try
        {
            listeners();
        }
        catch (Exception error)
        {
            Log.Exception(error, "telling of the player's progress");
        }
    }

    /// <summary>Runs a write to the player's tables. A disk that refuses it costs no progress.</summary>
    internal static void Write(Action write)
    {
        if (!WasInited || isReplacing)
        {
            write();
            return;
        }

        try
        {
            if (!IsBehind)
                write();
            else if (!IsTogether)
                WriteAll();
        }
        catch (SqliteException error)
        {
            if (!IsBehind)
                Log.Exception(error, "saving the player's progress");
            IsBehind = true;
        }
    }

    private static void WriteAll()
    {
        DBTransaction.Run(database!, () =>
        {
            foreach (var table in initedTables)
                table.WriteAll();
        });
        IsBehind = false;
        WriteableDBRecord.DropQueue();
    }
}
