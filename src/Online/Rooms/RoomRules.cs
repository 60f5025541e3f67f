namespace Sixfold.Online.Rooms;

/// <summary>What the game on top wants its server to enforce.</summary>
public sealed record RoomRules
{
    /// <summary>
    /// Templates of which every member may make objects, and how many of them there may be at once. All others are the master's to make.
    /// </summary>
    public IReadOnlyDictionary<string, int> MemberObjects { get; init; } = new Dictionary<string, int>();

    /// <summary>
    /// Every room has the same size and stays open, whatever its first member asks for: he only comes before the others.
    /// </summary>
    public bool AreRoomsForAll { get; init; }

    /// <summary>
    /// A master who is silent for this long is replaced. Signs of life come four times a second, so the program has crashed or its connection is
    /// lost.
    /// </summary>
    public TimeSpan LongestMasterSilence { get; init; } = TimeSpan.FromSeconds(1);

    /// <summary>Codes of events that only the master may raise.</summary>
    public IReadOnlyCollection<byte> MasterEvents { get; init; } = [];

    /// <summary>Null where rooms have no matches.</summary>
    public MatchRules? Match { get; init; }

    /// <summary>How the versions of developers' games end, who meet nobody else. They may cut their matches short.</summary>
    public string? DevelopersVersion { get; init; }

    /// <summary>
    /// A player property that names the player. Whatever a client writes there, or doesn't, others read the user id that the server has checked.
    /// </summary>
    public string? UserIdProperty { get; init; }

    /// <summary>
    /// Room properties by which the master gives out teams, without the actor number that follows. Only members of a team may join its voice room.
    /// </summary>
    public string? TeamProperty { get; init; }
}
