using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>
/// What the player is to be reminded of, kept also while the game is closed. A desktop shows nothing then: what is due goes to the log, at the next
/// start at the latest.
/// </summary>
/// <param name="key">Under which the preferences keep them.</param>
internal sealed class Reminders(string key)
{
    private List<Reminder>? waiting;

    /// <summary>The next one; none is due before.</summary>
    private DateTime next;

    private List<Reminder> Waiting => waiting ??= KeptList.Read<Reminder>(key);

    /// <summary>Takes the place of an earlier one of this number.</summary>
    public void Schedule(int id, TimeSpan delay, string title, string text)
    {
        Waiting.RemoveAll(reminder => reminder.Id == id);
        Waiting.Add(new Reminder(id, DateTime.UtcNow + delay, title, text));
        Keep();
    }

    public void Cancel(int id)
    {
        if (Waiting.RemoveAll(reminder => reminder.Id == id) > 0)
            Keep();
    }

    public void CancelAll()
    {
        Waiting.Clear();
        Keep();
    }

    /// <summary>Each frame.</summary>
    public void TellDue()
    {
        if (Waiting.Count > 0 && DateTime.UtcNow >= next)
            TellDue(DateTime.UtcNow);
    }

    private void TellDue(DateTime now)
    {
        foreach (var reminder in Waiting.Where(reminder => reminder.DueUtc <= now))
            Log.Info($"Reminder {reminder.Id}: {reminder.Title} – {reminder.Text}");
        if (Waiting.RemoveAll(reminder => reminder.DueUtc <= now) > 0)
            Keep();
        next = Waiting.Count > 0 ? Waiting.Min(static reminder => reminder.DueUtc) : next;
    }

    private void Keep()
    {
        next = default;
        KeptList.Write(key, Waiting);
    }

    private sealed record Reminder(int Id, DateTime DueUtc, string Title, string Text);
}
