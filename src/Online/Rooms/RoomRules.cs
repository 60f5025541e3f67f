namespace Sixfold.Online.Rooms;

/// <summary>What the game on top wants its server to enforce.</summary>
public sealed record RoomRules
{
    /// <summary>Room properties that any member may write; the others are the master's.</summary>
    public IReadOnlyCollection<string> MemberProperties { get; init; } = [];

    /// <summary>Signs of life come four times a second, so a master who is silent for so long has crashed or lost his line, and another takes his place.</summary>
    public TimeSpan LongestMasterSilence { get; init; } = TimeSpan.FromSeconds(1);

    /// <summary>Codes of events that only the master may raise.</summary>
    public IReadOnlyCollection<byte> MasterEvents { get; init; } = [];

    /// <summary>A player property that says who the player is. Whatever a client writes there, others read his proven user id.</summary>
    public string? UserIdProperty { get; init; }

    /// <summary>
    /// Room properties by which the master gives out teams, without the actor number that follows. Who talks with a team must be of it.
    /// </summary>
    public string? TeamProperty { get; init; }
}
