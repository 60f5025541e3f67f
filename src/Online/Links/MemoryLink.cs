namespace Sixfold.Online.Links;

/// <summary>Links a client to a hub in the same process. Messages wait for the next poll, as they would on a network.</summary>
internal sealed class MemoryLink : ILink
{
    private readonly IHub hub;
    private readonly Peer peer;
    private readonly Queue<byte[]> incoming = new();

    public MemoryLink(IHub hub, string userId, string region)
    {
        this.hub = hub;
        Region = region;
        peer = new Peer(this, userId);
        hub.Enter(peer);
    }

    public LinkState State { get; private set; } = LinkState.Open;

    public DisconnectCause Cause => State == LinkState.Closed ? DisconnectCause.Requested : DisconnectCause.None;

    public string Region { get; }

    public int RoundTripTime => 0;

    public double Waited => 0;

    public void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered)
    {
        if (State == LinkState.Open)
            hub.Receive(peer, message);
    }

    public void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery) => Send(message);

    public bool TakeSilence() => false;

    public void Flush()
    {
    }

    public void Poll(MessageHandler received)
    {
        // Only what is here now: an answer to something sent while polling belongs to the next frame.
        for (var left = incoming.Count; left > 0 && incoming.TryDequeue(out var message); left--)
            received(message);
    }

    public Task Close()
    {
        if (State == LinkState.Open)
        {
            hub.Leave(peer, onPurpose: true);
            State = LinkState.Closed;
            incoming.Clear();
        }

        return Task.CompletedTask;
    }

    private sealed class Peer(MemoryLink link, string userId) : HubPeer(userId, "")
    {
        public override void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered, Receipt? receipt = null)
        {
            link.incoming.Enqueue(message.ToArray());
            receipt?.Confirm();
        }

        public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery) => Send(message);
    }
}
