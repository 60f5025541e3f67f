using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>
/// What each user may have the chat do, and what all together may have it remember. The counts outlive connections and versions, so that
/// connecting again doesn't reset them.
/// </summary>
/// <param name="linesAtOnce">How many lines a user may say at once; after that only one every few seconds.</param>
internal sealed class ChatLimits(double linesAtOnce)
{
    /// <summary>
    /// Bytes counted for each message besides its own. Even a short one needs a packet, and only so many packets can wait for a client.
    /// </summary>
    private const int MessageCost = 700;

    /// <summary>
    /// Bytes. A message to many listeners costs its sender the same however many they are, since the sender can't choose their number.
    /// </summary>
    private const int AnnouncementCost = 50_000;

    /// <summary>Lines remembered in all channels together. Some ten megabytes when all are long.</summary>
    private const int MaxLines = 20_000;

    /// <summary>
    /// Bytes that the chat sends because of one user. Entering a full chat with many friends and channels takes less than one of these three
    /// megabytes, and a user with a bad line may have to enter several times.
    /// </summary>
    private readonly FlowMeters<string> traffic = new(perSecond: 256 * 1024, burst: 3 * 1024 * 1024);

    /// <summary>Bytes of private lines from one user. All of them at once block a receiver with a bad line for a second.</summary>
    private readonly FlowMeters<string> letters = new(perSecond: 32 * 1024, burst: 256 * 1024);
    private readonly FlowMeters<string> lines = new(1 / ChatClient.SecondsBetweenLines, linesAtOnce);
    private readonly Queue<(ChatChannel Channel, long Id)> remembered = new();

    /// <returns>False when the user writes faster than any person.</returns>
    public bool MaySay(ChatUser user) => lines.Take(user.Id);

    /// <summary>Counts what the server is about to send because of this user.</summary>
    /// <exception cref="WireException">No honest client makes it send so much.</exception>
    public void Pay(ChatUser user, int size) => Take(traffic, user, size + MessageCost);

    /// <inheritdoc cref="Pay"/>
    public void PayAnnouncement(ChatUser user) => Take(traffic, user, AnnouncementCost);

    /// <inheritdoc cref="Pay"/>
    public void PayLetter(ChatUser user, int size) => Take(letters, user, size);

    /// <summary>Makes room for a new line by forgetting the oldest ones.</summary>
    public void Remember(ChatChannel channel, ChatLine line)
    {
        remembered.Enqueue((channel, line.Id));
        if (remembered.Count <= MaxLines)
            return;

        var (oldest, id) = remembered.Dequeue();
        oldest.Forget(id);
    }

    /// <summary>
    /// A user who has disconnected can't be cut off any more, and isn't counted: what leaving makes the server send was counted on entering.
    /// </summary>
    private static void Take(FlowMeters<string> meters, ChatUser user, int amount)
    {
        if (user.Peer is not null && !meters.Take(user.Id, amount))
            throw new WireException("He makes the chat say too much.");
    }
}
