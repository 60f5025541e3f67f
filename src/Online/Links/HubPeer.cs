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

    /// <summary>Limits how often the client may search: each search looks at all rooms, while everybody else waits.</summary>
    public FlowMeter Searches = new(perSecond: 5, burstSeconds: 4);

    /// <summary>The client's last random join, if it found no room.</summary>
    public RoomSearch? FailedSearch { get; set; }

    /// <summary>How long nothing has come from the client, not even a sign of life.</summary>
    public virtual TimeSpan Silence => TimeSpan.Zero;

    /// <summary>The message being handled answers another client's, so it isn't counted against this one.</summary>
    public virtual bool IsAnswering => false;

    /// <summary>Another client's message makes this one answer, and the answer won't be counted against it.</summary>
    public virtual void OweAnswer()
    {
    }

    /// <summary>Those at one address have the same.</summary>
    public virtual object Home => this;

    /// <summary>Asks before the server does something because of this client.</summary>
    /// <param name="messages">How many messages the server would send, to all receivers together.</param>
    /// <param name="bytes">Bytes of all those messages together.</param>
    /// <returns>False when it has to wait, because the client's address makes the server do too much. Nothing is counted then.</returns>
    public virtual bool Affords(int messages, long bytes) => true;

    /// <summary>The hub wants nothing more of him, who has done nothing wrong.</summary>
    public virtual void Expel()
    {
    }

    /// <param name="receipt">Told when the message has arrived.</param>
    public abstract void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered, Receipt? receipt = null);

    /// <summary>Sends what others hear as well, so it is no secret.</summary>
    public abstract void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery);
}
