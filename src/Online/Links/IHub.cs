using Sixfold.Online.Wire;

namespace Sixfold.Online.Links;

/// <summary>The core of one service, apart from how its clients are linked to it. Safe to call from any thread.</summary>
internal interface IHub
{
    void Enter(HubPeer peer);

    /// <returns>False when it has to wait, as has all that the peer says after it: it is to be brought again a moment later.</returns>
    /// <exception cref="WireException">No honest client sends this; the peer is to be cut off.</exception>
    bool Receive(HubPeer peer, ReadOnlySpan<byte> message);

    /// <param name="onPurpose">False when the connection broke, so the client may be back in a moment.</param>
    void Leave(HubPeer peer, bool onPurpose);

    /// <summary>Some times a second.</summary>
    void Tick();
}
