using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>A record that knows how to save itself: at once between matches, at the next flush during one.</summary>
public abstract class WriteableDBRecord : DBRecord
{
    // Ordered: the flush writes in the order in which the records asked.
    private static readonly PerWorld<OrderedDictionary<WriteableDBRecord, SavingInfo>> waiting = new(static () => []);
    private static readonly PerWorld<Func<string>> activeSceneName = new(static () => static () => World.Current.ActiveScene.Name);

    /// <summary>Decides whether a record is written at once or queued.</summary>
    public static ref Func<string> ActiveSceneName => ref activeSceneName.Value;

    private static OrderedDictionary<WriteableDBRecord, SavingInfo> savingInfos => waiting.Value;

    private static bool IsInMatch => SceneIds.KeepsProgressToItsEnd(ActiveSceneName());

    internal WriteableDBTable Table => (WriteableDBTable)_parentTable;

    /// <summary>Does nothing for a record that was deleted, or that left with the profile it belonged to.</summary>
    public void Save()
    {
        if (Table.GetRecordById<WriteableDBRecord>(id) != this)
            return;

        if (!IsInMatch)
        {
            // Write the waiting saves first, since they are older.
            Flush();
            Table.SaveObject(this, true);
            return;
        }

        PrepareToWait();
        savingInfos.TryAdd(this, new SavingInfo(this, true));
        if (!UserDBManager.IsTogether)
            NoteWaiting();
    }

    public void Delete()
    {
        PrepareToWait();
        savingInfos.Remove(this);
        if (IsInMatch && Table.IsJournaled)
        {
            // Note the deletion before the row goes. If the program were stopped in between, the journal would bring the record back.
            MatchJournal.Forget(Table, id);
            if (!UserDBManager.IsTogether)
                NoteWaiting();
        }

        Table.DeleteObject(id);
    }

    /// <summary>Call it before changes that may have to wait, and before their transaction.</summary>
    internal static void PrepareToWait()
    {
        if (IsInMatch && UserDBManager.WasInited && !UserDBManager.IsTogether)
            MatchJournal.Begin();
    }

    /// <summary>Notes all that waits for the end of the match in its journal.</summary>
    internal static void NoteWaiting()
    {
        if (IsInMatch)
            MatchJournal.Note(savingInfos.Keys);
    }

    /// <summary>Writes the saves that wait. When the disk refuses one, all stay queued.</summary>
    public static void Flush()
    {
        if (savingInfos.Count == 0)
            return;

        Log.Info($"==Flush Writeable Records {savingInfos.Count}==");
        foreach (var info in savingInfos.Values.ToList())
            info.record.Table.SaveObject(info.record, info.saveOnlyChanges);
        if (!UserDBManager.IsBehind)
            DropQueue();
    }

    /// <summary>Forgets the saves that wait, for when they are done or the profile they belong to is replaced.</summary>
    public static void DropQueue()
    {
        savingInfos.Clear();
        MatchJournal.Clear();
    }

    /// <summary>Leaves the saves that wait to the next start, which finds them in the journal.</summary>
    public static void LeaveQueue()
    {
        savingInfos.Clear();
        MatchJournal.Close();
    }
}
