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

    /// <summary>How often he may search: each search is held against all rooms, while everybody else waits.</summary>
    public FlowMeter Searches = new(perSecond: 5, burstSeconds: 4);

    /// <summary>His last random join, when it found no room.</summary>
    public RoomSearch? FailedSearch { get; set; }

    /// <summary>How long nothing has come from him, not even a sign of life.</summary>
    public virtual TimeSpan Silence => TimeSpan.Zero;

    /// <summary>He says only what others have made him say.</summary>
    public virtual bool IsAnswering => false;

    /// <summary>Others make him say something, which won't be held against him.</summary>
    public virtual void OweAnswer()
    {
    }

    /// <summary>Those at one address have the same.</summary>
    public virtual object Home => this;

    /// <summary>The server is about to do this because of him.</summary>
    /// <param name="messages">That it sends, to whomever.</param>
    /// <param name="bytes">In all of them together.</param>
    /// <returns>False when it has to wait, because his address makes it do too much. That costs nothing.</returns>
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
