using Sixfold.Online.Rooms;

namespace Sixfold.Online.Links;

/// <summary>A client as a hub sees it: proven to be this user, over whatever link.</summary>
internal abstract class HubPeer(string userId, string appVersion)
{
    public string UserId { get; } = userId;

    /// <summary>Clients of different versions never meet.</summary>
    public string AppVersion { get; } = appVersion;

    /// <summary>What the hub keeps about this client.</summary>
    public object? Seat { get; set; }

    /// <summary>His last random join, when it found no room.</summary>
    public RoomSearch? FailedSearch { get; set; }

    /// <summary>Names of rooms that he asked for and that there weren't.</summary>
    public int WrongNames { get; set; }

    /// <summary>Reliable messages arrive all and in order; others arrive or don't.</summary>
    public abstract void Send(ReadOnlySpan<byte> message, bool reliable = true);
}
