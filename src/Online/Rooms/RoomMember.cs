using Sixfold.Online.Links;

namespace Sixfold.Online.Rooms;

/// <summary>A client inside a hosted room.</summary>
internal sealed class RoomMember(HostedRoom room, HubPeer peer, int actorNumber, Dictionary<string, object?> properties)
{
    public HostedRoom Room { get; } = room;

    public HubPeer Peer { get; } = peer;

    public int ActorNumber { get; } = actorNumber;

    public Dictionary<string, object?> Properties { get; } = properties;
}
