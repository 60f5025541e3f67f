using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>
/// Takes the place of a lost server for a client that plays on alone in its room: confirms the properties that the client sets.
/// </summary>
/// <param name="actorNumber">The client's own.</param>
internal sealed class DesertedRoom(int actorNumber) : IHub
{
    private readonly WireWriter writer = new();

    public void Enter(HubPeer peer)
    {
    }

    public bool Receive(HubPeer peer, ReadOnlySpan<byte> message)
    {
        var notice = (RoomRequest)message[0] switch
        {
            RoomRequest.SetRoomProperties => RoomNotice.RoomProperties,
            RoomRequest.SetPlayerProperties => RoomNotice.PlayerProperties,
            _ => default,
        };
        if (notice != default)
            peer.Send(writer.Begin((byte)notice).Count(actorNumber).Bytes(message[1..]).Written);

        return true;
    }

    public void Leave(HubPeer peer, bool onPurpose)
    {
    }

    public void Tick(CallbackGuard guard)
    {
    }
}
