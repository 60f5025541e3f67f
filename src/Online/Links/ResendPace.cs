using System.Diagnostics;
using LiteNetLib;

namespace Sixfold.Online.Links;

/// <summary>
/// Sends a lost packet again as soon as its receipt is overdue. The network library on its own only hears answers that come before the next
/// ping leaves, and counts every other ping as a very slow one: it then waits seconds where a fight has tenths.
/// </summary>
internal sealed class ResendPace
{
    /// <summary>Milliseconds between pings. A master's silence is judged by them.</summary>
    public const int PingInterval = 250;

    /// <summary>Pings whose answer may still come; more than fit into the longest silence.</summary>
    private const int Remembered = 32;

    /// <summary>Receipts wait for the other end's next send, and so does the packet itself; a busy machine takes twice as long.</summary>
    private const float Slack = 4 * UdpLink.SendInterval;

    /// <summary>Who has confirmed nothing for some time waits this part of it for the next try.</summary>
    private const float PartOfDeafTime = 0.25f;

    /// <summary>When each of the last pings left; 0 once it is answered.</summary>
    private readonly long[] sent = new long[Remembered];
    private float roundTrip;
    private float deviation;

    /// <summary>Milliseconds there and back, smoothed; 0 until the first ping is answered.</summary>
    public int RoundTripTime => (int)roundTrip;

    /// <summary>Milliseconds for which the other end has answered pings, and not confirmed what it was sent.</summary>
    public int DeafTime { get; set; }

    public void Sent(ushort ping) => Volatile.Write(ref sent[ping % Remembered], Stopwatch.GetTimestamp());

    public void Answered(NetPeer peer, ushort ping)
    {
        var start = Interlocked.Exchange(ref sent[ping % Remembered], 0);
        if (start == 0)
            return;

        var sample = (float)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (roundTrip == 0)
            (roundTrip, deviation) = (sample, sample / 4);

        deviation += (Math.Abs(sample - roundTrip) - deviation) / 4;
        roundTrip += (sample - roundTrip) / 8;
        peer.ResendRttMultiplier = 0;
        peer.ResendFixedDelay = Math.Max(roundTrip + 4 * deviation + Slack, PartOfDeafTime * DeafTime);
    }
}
