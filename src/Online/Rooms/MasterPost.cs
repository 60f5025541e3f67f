using Sixfold.Online.Links;

namespace Sixfold.Online.Rooms;

/// <summary>Knows who is master of a hosted room, and which calls to the master haven't arrived: the next master gets those.</summary>
internal sealed class MasterPost
{
    private readonly Queue<(byte[] Message, Delivery Delivery, Receipt Receipt)> underWay = new();

    /// <summary>Null until the first member is there.</summary>
    public RoomMember? Holder { get; private set; }

    public void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        while (underWay.TryPeek(out var oldest) && oldest.Receipt.HasArrived)
            underWay.Dequeue();

        var receipt = new Receipt();
        Holder!.Peer.Send(message, delivery, receipt);
        underWay.Enqueue((message.ToArray(), delivery, receipt));
    }

    /// <summary>
    /// Makes this member the master and sends on the calls that the last master missed. The client has heard of its new role by now, or
    /// will before the calls arrive.
    /// </summary>
    public void PassTo(RoomMember next)
    {
        Holder = next;
        var left = underWay.Where(call => !call.Receipt.HasArrived).ToArray();
        underWay.Clear();
        foreach (var (message, delivery, _) in left)
            Send(message, delivery);
    }
}
