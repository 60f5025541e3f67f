namespace Sixfold.Online.Rooms;

// Who is master, and when somebody else has to be.
internal sealed partial class HostedRoom
{
    private readonly MasterPost masterPost = new();

    private RoomMember Master => masterPost.Holder!;

    /// <summary>
    /// Replaces a master who may be gone, or who is slow while others wait in the level, by a member who is there, since the match needs somebody to
    /// decide. Whoever only loads for long finds a place in the match that has begun without him.
    /// </summary>
    public void ReplaceIdleMaster()
    {
        foreach (var member in Members)
            member.Tick();

        var isSilent = Master.Peer.Silence >= rules.LongestMasterSilence;
        if (FindHeir() is not { } heir || !IsThere(heir))
            return;

        var isSlow = Master.IsSlow && heir.HasLevel && !(heir.IsLate && HasTeam(Master));
        if (!isSilent && !isSlow && Master.IsAwake)
            return;

        // The next master has no team, and would begin the match anew. Before a match begins, the room can wait for the present master to
        // come back; that one may even have begun it without the others having heard yet. Who waits in the level would soon give it up.
        if (!isSlow && !HasTeam(heir) && (isSilent || HasTeam(Master)))
            return;

        WriteMaster(heir);
        SendToAll();
        masterPost.PassTo(heir);
    }

    /// <summary>
    /// The next master. A member without a team knows nothing of the match and would begin it anew, so one with a team is preferred. Null when the
    /// master is alone.
    /// </summary>
    private RoomMember? FindHeir() =>
        Members.Where(member => member != Master).MaxBy(member => (HasTeam(member), IsThere(member), member.HasLevel));

    private bool IsThere(RoomMember member) => member.IsAwake && member.Peer.Silence < rules.LongestMasterSilence / 2;
}
