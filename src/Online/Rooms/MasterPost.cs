using Sixfold.Online.Links;

namespace Sixfold.Online.Rooms;

/// <summary>Who is master of a hosted room, and the calls to him that haven't arrived: the next master gets those.</summary>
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
        underWay.Enqueue((message.ToArray(), delivery, receipt));
        Holder!.Peer.Send(message, delivery, receipt);
    }

    /// <summary>The next master knows of his post already, or will when the calls reach him.</summary>
    public void PassTo(RoomMember next)
    {
        Holder = next;
        var left = underWay.Where(call => !call.Receipt.HasArrived).ToArray();
        underWay.Clear();
        foreach (var (message, delivery, _) in left)
            Send(message, delivery);
    }
}
