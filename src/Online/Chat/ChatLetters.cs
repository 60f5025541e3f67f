using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>Private lines on their way to one user. Lines lost with a broken connection are sent again over the next one.</summary>
internal sealed class ChatLetters
{
    /// <summary>When there are more, the oldest are lost.</summary>
    private const int MaxLetters = 200;

    /// <summary>Bytes of all these lines together.</summary>
    private const int MaxSize = 512 * 1024;

    /// <summary>
    /// How many lines from one address may be on their way to the user at once. A distant user gets this many in a quarter of a second, so
    /// that senders at other addresses hardly wait.
    /// </summary>
    private const int MostOfHome = 60;

    private readonly Queue<Letter> underWay = new();
    private long lastId;

    /// <summary>Bytes that a new connection would have to be sent again.</summary>
    public int Size { get; private set; }

    public delegate ReadOnlySpan<byte> Writing(long id);

    /// <returns>
    /// False when the sender has to wait until lines from the same address have arrived. Each sender may always have one line on its way.
    /// </returns>
    public bool HasRoomFor(HubPeer sender)
    {
        var (ofHome, ofSender) = (0, 0);
        foreach (var letter in underWay)
        {
            if (letter.Receipt.HasArrived || !letter.Home.Equals(sender.Home))
                continue;

            ofHome++;
            if (letter.Sender == sender.UserId)
                ofSender++;
        }

        return ofHome < MostOfHome || ofSender == 0;
    }

    /// <param name="peer">Null while the connection is broken.</param>
    /// <param name="write">Writes the line with the id that it gets.</param>
    public void Send(HubPeer? peer, HubPeer sender, Writing write)
    {
        while (underWay.TryPeek(out var oldest) && (oldest.Receipt.HasArrived || underWay.Count >= MaxLetters || Size > MaxSize))
        {
            underWay.Dequeue();
            Size -= oldest.Message.Length;
        }

        // Ids follow the clock, so that even after a long absence they are above the last one that the user has seen.
        lastId = Math.Max(lastId + 1, DateTime.UtcNow.Ticks);
        Send(peer, new Letter(lastId, sender.UserId, sender.Home, write(lastId).ToArray()));
    }

    /// <param name="peer">The new connection.</param>
    /// <param name="lastSeen">The last line that came through before.</param>
    public void Begin(HubPeer peer, long lastSeen)
    {
        var left = underWay.Where(letter => letter.Id > lastSeen).ToArray();
        underWay.Clear();
        Size = 0;
        foreach (var letter in left)
            Send(peer, letter with { Receipt = new Receipt() });
    }

    private void Send(HubPeer? peer, Letter letter)
    {
        underWay.Enqueue(letter);
        Size += letter.Message.Length;
        peer?.Send(letter.Message, receipt: letter.Receipt);
    }

    private sealed record Letter(long Id, string Sender, object Home, byte[] Message)
    {
        public Receipt Receipt { get; init; } = new();
    }
}
