using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>
/// What each user may have the chat do, and what all may have it remember. Outlives connections and versions, so that coming back
/// makes nothing good.
/// </summary>
/// <param name="linesAtOnce">How many lines a user may say in one go; after them he has the pace of a person.</param>
internal sealed class ChatLimits(double linesAtOnce)
{
    /// <summary>Bytes that each message costs besides its own. A short one is a packet too, and only so many can wait for a client.</summary>
    private const int MessageCost = 700;

    /// <summary>Bytes. What goes to many costs its sender the same however many listen: that isn't his doing.</summary>
    private const int AnnouncementCost = 50_000;

    /// <summary>In all channels together. Some ten megabytes when all are long.</summary>
    private const int MaxLines = 20_000;

    /// <summary>
    /// Bytes. Whoever comes into a full chat with many friends and channels takes less than one of these three megabytes, and may
    /// have a bad line.
    /// </summary>
    private readonly FlowMeters<string> traffic = new(perSecond: 256 * 1024, burst: 3 * 1024 * 1024);

    /// <summary>Bytes of private lines. All at once they hold up whoever gets them over a bad line for a second.</summary>
    private readonly FlowMeters<string> letters = new(perSecond: 32 * 1024, burst: 256 * 1024);
    private readonly FlowMeters<string> lines = new(1 / ChatClient.SecondsBetweenLines, linesAtOnce);
    private readonly Queue<(ChatChannel Channel, long Id)> remembered = new();

    /// <returns>False when nobody writes that fast.</returns>
    public bool MaySay(ChatUser user) => lines.Take(user.Id);

    /// <summary>The server is about to send this because of him.</summary>
    /// <exception cref="WireException">No honest client makes it send so much.</exception>
    public void Pay(ChatUser user, int size) => Take(traffic, user, size + MessageCost);

    /// <inheritdoc cref="Pay"/>
    public void PayAnnouncement(ChatUser user) => Take(traffic, user, AnnouncementCost);

    /// <inheritdoc cref="Pay"/>
    public void PayLetter(ChatUser user, int size) => Take(letters, user, size);

    /// <summary>Makes room for a new line.</summary>
    public void Remember(ChatChannel channel, ChatLine line)
    {
        remembered.Enqueue((channel, line.Id));
        if (remembered.Count <= MaxLines)
            return;

        var (oldest, id) = remembered.Dequeue();
        oldest.Forget(id);
    }

    /// <summary>Whoever has left can't be cut off any more. He paid as he came.</summary>
    private static void Take(FlowMeters<string> meters, ChatUser user, int amount)
    {
        if (user.Peer is not null && !meters.Take(user.Id, amount))
            throw new WireException("He makes the chat say too much.");
    }
}
