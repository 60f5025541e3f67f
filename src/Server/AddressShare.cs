using System.Net;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>
/// What the clients at one address may make the server send. Each client has a small share of its own, which is enough for friendships and
/// parties. The rest they have in common, counted for each service apart, so that chatter can't stop a match. Safe to call from any thread.
/// </summary>
/// <param name="bytesPerSecond">The common share.</param>
internal sealed class AddressShare(double bytesPerSecond)
{
    /// <summary>
    /// Bytes a second. Thirty players behind one address, who play in matches of six players and a full set of bots, use half of it.
    /// </summary>
    public const double Usual = 4 * 1024 * 1024;

    /// <summary>How many seconds' worth may be used at once.</summary>
    private const double Burst = 0.5;

    /// <summary>Bytes counted for each message besides its own.</summary>
    private const int MessageCost = 300;

    /// <summary>
    /// How many times the chat's messages count in the common share. One line may go to hundreds, and the rooms' packets wait for that on the
    /// same thread.
    /// </summary>
    private const double ChatWeight = 3;

    /// <summary>Bytes that each client may use of its own share at once: some forty private lines.</summary>
    private const double OwnAtOnce = 32 * 1024;
    private const double OwnPerSecond = 4 * 1024;

    private readonly FlowMeters<(IPAddress Home, OnlineService Service)> common = new(bytesPerSecond, Burst * bytesPerSecond);

    /// <summary>Kept by user and not by connection, so that connecting again doesn't renew the share.</summary>
    private readonly FlowMeters<(OnlineService Service, string UserId)> own = new(OwnPerSecond, OwnAtOnce);

    /// <inheritdoc cref="HubPeer.Affords"/>
    public bool Take(IPAddress home, (OnlineService Service, string UserId) client, int messages, long bytes)
    {
        var cost = (double)MessageCost * messages + bytes;
        var weight = client.Service == OnlineService.Chat ? ChatWeight : 1;

        // A single message may cost more than the whole share. It passes when the share is unused.
        return common.Take((home, client.Service), Math.Min(weight * cost, Burst * bytesPerSecond)) || own.Take(client, cost);
    }
}
