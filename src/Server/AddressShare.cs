using System.Net;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>
/// What the clients at one address may make the server send. Each has a little of his own, which nobody takes from him: friendships and
/// parties need no more. The rest they have in common, in each service, so that nobody's chatter stops a match. Safe to call from any thread.
/// </summary>
/// <param name="bytesPerSecond">In common.</param>
internal sealed class AddressShare(double bytesPerSecond)
{
    /// <summary>
    /// Bytes a second. Thirty who play behind one address, with a whole match of bots for every six of them, take half of it.
    /// </summary>
    public const double Usual = 4 * 1024 * 1024;

    /// <summary>Seconds' worth that may come at once.</summary>
    private const double Burst = 0.5;

    /// <summary>Bytes that each message costs besides its own.</summary>
    private const int MessageCost = 300;

    /// <summary>Bytes. Some forty private lines.</summary>
    private const double OwnAtOnce = 32 * 1024;
    private const double OwnPerSecond = 4 * 1024;

    private readonly FlowMeters<(IPAddress Home, OnlineService Service)> common = new(bytesPerSecond, Burst * bytesPerSecond);

    /// <summary>Outlives connections, so that coming back makes nothing good.</summary>
    private readonly FlowMeters<(OnlineService Service, string UserId)> own = new(OwnPerSecond, OwnAtOnce);

    /// <inheritdoc cref="HubPeer.Affords"/>
    public bool Take(IPAddress home, (OnlineService Service, string UserId) client, int messages, long bytes)
    {
        // What costs more than there ever is passes when nothing else has.
        var cost = Math.Min((double)MessageCost * messages + bytes, Burst * bytesPerSecond);
        return common.Take((home, client.Service), cost) || own.Take(client, cost);
    }
}
