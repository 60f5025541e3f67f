using Microsoft.Data.Sqlite;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

// How changes reach the file, and what happens when the disk takes none.
public static partial class UserDBManager
{
    /// <summary>The disk refused a write. The player has what the file lacks, and each save tries to write all of it.</summary>
    public static bool IsBehind
    {
        get => own.Value.IsBehind;
        private set => own.Value.IsBehind = value;
    }

    private static ref bool isTogether => ref own.Value.IsTogether;

    /// <summary>Writes the saves that wait for the end of a match, or for room on the disk.</summary>
    public static void Flush()
    {
        if (IsBehind)
            Write(static () => { });
        WriteableDBRecord.Flush();
    }

    /// <summary>
    /// Changes that belong together: the file gets all that the action saves or, when the program is stopped meanwhile,
    /// nothing.
    /// </summary>
    public static void SaveTogether(Action change)
    {
        if (isTogether || database == null)
        {
            change();
            return;
        }

        isTogether = true;
        var isWritten = false;
        try
        {
            isWritten = DBTransaction.Run(database, () =>
            {
                change();
                return !IsBehind;
            });
        }
        catch (SqliteException error)
        {
            Log.Exception(error, "saving the player's progress");
        }
        finally
        {
            isTogether = false;
            // What was undone in the file still holds for the player.
            IsBehind = !isWritten;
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
            else if (!isTogether)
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
