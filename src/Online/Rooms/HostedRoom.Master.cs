namespace Sixfold.Online.Rooms;

// Who is master, and when somebody else has to be. All times are ticks of the server, five a second.
internal sealed partial class HostedRoom
{
    /// <summary>For which a match may wait once there are two players. An honest master begins as soon as he hears of the second.</summary>
    private const int BeginningTime = 10;

    /// <summary>For which all may load the level. Else whoever pretends to have loaded it at once would take every master's place.</summary>
    private const int LoadingTime = 35;

    /// <summary>After which nobody else is led into a match that still loads. The slowest machines need half of it.</summary>
    private const int LongestLoading = 300;

    /// <summary>
    /// For which somebody who has loaded the level waits for a place in a running match, whatever the master says meanwhile. If he is only slow, he
    /// finds a place in the match that has begun without him.
    /// </summary>
    private const int Patience = 20;

    /// <summary>Between two reminders that somebody waits.</summary>
    private const int ReminderInterval = 10;

    private readonly MasterPost masterPost = new();

    /// <summary>User ids of masters who have left somebody waiting. Else several could pass the post to each other without end.</summary>
    private readonly HashSet<string> careless = [];

    /// <summary>Since the present master has the post.</summary>
    private int masterTicks;

    /// <summary>Since there are several players for a match that still waits, or since it loads.</summary>
    private int matchTicks;

    private bool wasWaiting;

    private RoomMember Master => masterPost.Holder!;

    /// <summary>
    /// Replaces a master who may be gone, or who leaves others without a match, by a member who is there, since the match needs somebody to decide.
    /// </summary>
    public void ReplaceIdleMaster()
    {
        foreach (var member in Members)
            member.Tick();

        var isSilent = Master.Peer.Silence >= rules.LongestMasterSilence;
        var isIdle = LeavesSomebodyWaiting();
        if ((!isSilent && !isIdle && Master.IsAwake) || FindHeir() is not { } heir || !IsThere(heir))
            return;

        // The next master has no team, and would begin the match anew. Before a match begins, the room can wait for the present master to
        // come back; that one may even have begun it without the others having heard yet.
        if (!isIdle && !HasTeam(heir) && (isSilent || HasTeam(Master)))
            return;

        if (isIdle)
            careless.Add(Master.Peer.UserId);

        WriteMaster(heir);
        SendToAll();
        Appoint(heir);
    }

    /// <summary>
    /// Searches find the match closed once it has run for a while, or while it keeps several players waiting: the more of them there are, the more
    /// others would follow.
    /// </summary>
    public void CloseToSearches()
    {
        if (rules.Match is not { ClosedProperty: var key } || !LobbyProperties.ContainsKey(key))
            return;

        var isInviting = course.HasBegun ? !course.IsLate(Time) : matchTicks < (course.IsWaiting ? BeginningTime : LongestLoading);
        LobbyProperties[key] = isInviting ? properties.GetValueOrDefault(key) : 1;
    }

    /// <summary>Everybody in the match gets his result, whatever the master does.</summary>
    public void EndInTime()
    {
        if (course.IsOverdue(Time))
            SetProperties(Master, new Dictionary<string, object?> { [rules.Match!.StateProperty] = rules.Match.States[^1] });
    }

    private void Appoint(RoomMember member)
    {
        masterTicks = 0;
        masterPost.PassTo(member);
    }

    /// <summary>
    /// The next master. Before the match runs, it is one whom the present one lets wait. Later a member without a team knows nothing of the match and
    /// would begin it anew, so one with a team is preferred, unless several of those have let somebody wait. Null when the master is alone.
    /// </summary>
    private RoomMember? FindHeir()
    {
        var others = Members.Where(member => member != Master);
        // Whoever was there before the last one came hasn't seen to it that the match begins.
        if (course.IsWaiting)
            return others.MaxBy(member => (!careless.Contains(member.Peer.UserId), IsThere(member), member.ActorNumber));

        var isUrgent = LetsWait(Patience);
        var isLost = isUrgent && (!course.HasBegun || LetsWait(2 * Patience));
        return others.MaxBy(member => (!isUrgent || !careless.Contains(member.Peer.UserId), isLost ? member.WaitingTicks : 0, HasTeam(member), IsThere(member), member.HasLevel));
    }

    /// <summary>
    /// Whether the master has left somebody without a match for too long. He is reminded before, as that one may have asked for none. Each one's own
    /// time counts: so nobody takes an honest master's place by waiting, nor do several by turns.
    /// </summary>
    private bool LeavesSomebodyWaiting()
    {
        if (rules.WaitingEvent is not { } reminder)
            return false;

        masterTicks++;
        matchTicks = course.IsWaiting == wasWaiting && (!wasWaiting || Members.Count > 1) ? matchTicks + 1 : 0;
        wasWaiting = course.IsWaiting;
        foreach (var member in Members)
        {
            if (member == Master || !member.HasLevel || HasPlace(member) || !IsThere(member))
                member.WaitingTicks = 0;
            else if (++member.WaitingTicks % ReminderInterval == 0)
                Master.Peer.Send(writer.Begin((byte)RoomNotice.Event).Count(member.ActorNumber).Byte(reminder).Value(null).Written);
        }

        return wasWaiting ? Math.Min(masterTicks, matchTicks) >= BeginningTime : masterTicks >= Patience && matchTicks >= LoadingTime && LetsWait(Patience);
    }

    private bool HasPlace(RoomMember member) => course.IsOver || (course.HasBegun && HasTeam(member));

    private bool LetsWait(int ticks) => Members.Exists(member => member.WaitingTicks >= ticks);

    private bool IsThere(RoomMember member) => member.IsAwake && member.Peer.Silence < rules.LongestMasterSilence / 2;
}
