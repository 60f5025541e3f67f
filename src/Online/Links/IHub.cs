using Sixfold.Online.Wire;

namespace Sixfold.Online.Links;

/// <summary>The core of one service, apart from how its clients are linked to it. Safe to call from any thread.</summary>
internal interface IHub
{
    void Enter(HubPeer peer);

    /// <returns>
    /// False when the peer doesn't afford it (<see cref="HubPeer.Affords"/>). It has to wait, as has all that he says after it, and is to be
    /// brought again when he does.
    /// </returns>
    /// <exception cref="WireException">No honest client sends this; the peer is to be cut off.</exception>
    bool Receive(HubPeer peer, ReadOnlySpan<byte> message);

    /// <param name="onPurpose">False when the connection broke, so the client may be back in a moment.</param>
    void Leave(HubPeer peer, bool onPurpose);

    /// <summary>Some times a second.</summary>
    /// <param name="guard">Hears of a fault, which ends no more than the room that it is in.</param>
    void Tick(CallbackGuard guard);
}
