namespace Sixfold.Online.Chat;

/// <summary>
/// Who is in a channel, as this client knows. After a break some of those who were there may be missing: they have left, or the server is a
/// new one and they are still connecting to it.
/// </summary>
internal sealed class ChatAttendance
{
    /// <summary>Milliseconds that the missing have to come back before they count as gone.</summary>
    private const long ReturnTime = 10_000;

    private readonly HashSet<string> missing = [];
    private HashSet<string> present = [];
    private long missingSince;

    public bool HasLost => missing.Count > 0 && OnlineClock.Milliseconds - missingSince > ReturnTime;

    /// <summary>The channel was entered, for the first time or again.</summary>
    public void Begin(IEnumerable<string> there)
    {
        missing.UnionWith(present);
        present = [.. there];
        missing.ExceptWith(present);
        missingSince = OnlineClock.Milliseconds;
    }

    /// <summary>
    /// The server has kept the player's place during a break, and so everybody else's: who isn't there any more doesn't come from another server,
    /// but is gone.
    /// </summary>
    public string[] TakeGone(IEnumerable<string> there)
    {
        string[] gone = [.. present.Except(there)];
        present.ExceptWith(gone);
        return gone;
    }

    /// <summary>These belong there. Who doesn't come in time counts as gone, also if he never came.</summary>
    public void Expect(IEnumerable<string> users)
    {
        var before = missing.Count;
        missing.UnionWith(users.Where(user => !present.Contains(user)));
        if (missing.Count > before)
            missingSince = OnlineClock.Milliseconds;
    }

    public void Enter(string user)
    {
        present.Add(user);
        missing.Remove(user);
    }

    public void Leave(string user)
    {
        present.Remove(user);
        missing.Remove(user);
    }

    public string[] TakeLost()
    {
        string[] lost = [.. missing];
        missing.Clear();
        return lost;
    }
}
