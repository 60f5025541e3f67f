using LiteNetLib;

namespace Sixfold.Online.Links;

/// <summary>
/// Sends a lost packet again as soon as its receipt is overdue. The network library on its own counts a lost ping as a very slow one,
/// and then waits seconds where a fight has tenths.
/// </summary>
internal sealed class ResendPace
{
    /// <summary>Milliseconds between pings. A longer round trip than this is taken for this long.</summary>
    public const int PingInterval = 250;

    /// <summary>Receipts wait for the other end's next send, and so does the packet itself; a busy machine takes twice as long.</summary>
    private const float Slack = 4 * UdpLink.SendInterval;

    private float roundTrip;
    private float deviation;

    /// <summary>Milliseconds there and back, smoothed; 0 until the first ping is answered.</summary>
    public int RoundTripTime => (int)roundTrip;

    /// <param name="oneWay">Half of what an answered ping took.</param>
    public void Learn(NetPeer peer, int oneWay)
    {
        var sample = 2f * oneWay;
        if (roundTrip == 0)
            (roundTrip, deviation) = (sample, sample / 4);

        deviation += (Math.Abs(sample - roundTrip) - deviation) / 4;
        roundTrip += (sample - roundTrip) / 8;
        peer.ResendRttMultiplier = 0;
        peer.ResendFixedDelay = roundTrip + 4 * deviation + Slack;
    }
}
