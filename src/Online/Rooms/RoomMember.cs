using Sixfold.Online.Links;

namespace Sixfold.Online.Rooms;

/// <summary>A client inside a hosted room.</summary>
internal sealed class RoomMember(HostedRoom room, HubPeer peer, int actorNumber, Dictionary<string, object?> properties)
{
    private const int LongestPause = 15;
    private const int LongestLoading = 300;
    private const int UsualLoading = 35;
    private const int LongestStandstill = 25;

    /// <summary>
    /// Ticks of the server, five a second, since the member's last message. Time in which the server itself was held up doesn't count.
    /// </summary>
    private int quietTicks;

    /// <summary>Ticks for which the member has loaded levels here. Nobody loads for ever.</summary>
    private int loadingTicks;

    /// <summary>What the member told last; null before it loads anything.</summary>
    private bool? isLoading;

    public HostedRoom Room { get; } = room;

    public HubPeer Peer { get; } = peer;

    public int ActorNumber { get; } = actorNumber;

    public Dictionary<string, object?> Properties { get; } = properties;

    /// <summary>Limits how often the member creates objects. A match begins with several at once.</summary>
    public FlowMeter Creations = new(perSecond: 4, burstSeconds: 5);

    /// <summary>
    /// Limits how often the member replaces all that he may have of a kind at once. Nobody needs a new body often, and each costs the others time.
    /// </summary>
    public FlowMeters<string> Belongings { get; } = new(perSecond: 0.1, burst: 3);

    /// <summary>Came into a match that its master already played, and knows only from him who else does.</summary>
    public bool IsLate { get; init; }

    public bool IsLoading => isLoading == true && loadingTicks < LongestLoading;

    public bool HasLevel => isLoading == false;

    /// <summary>Most machines have loaded the level by now, and none stands still for so long.</summary>
    public bool IsSlow => HasLevel ? quietTicks >= LongestStandstill : loadingTicks >= UsualLoading;

    /// <summary>
    /// False when the member's game stands still. The connection may live on then, but a running game sends something at least once a second.
    /// </summary>
    public bool IsAwake => quietTicks < (IsLoading ? LongestLoading : LongestPause);

    public void Hear() => quietTicks = 0;

    public void TellLoading(bool isLoading) => this.isLoading = isLoading;

    public void Tick()
    {
        quietTicks++;
        if (IsLoading)
            loadingTicks++;
    }
}
