using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>
/// Private lines on their way to one user. Lines lost with a broken connection are sent again over the next one. Who doesn't keep up with what he is
/// sent may lose some of it; his senders don't notice.
/// </summary>
internal sealed class ChatLetters
{
    /// <summary>When more are under way, the oldest aren't sent again any more. When more wait, new ones are lost.</summary>
    private const int MaxLetters = 200;

    /// <summary>Bytes of all lines under way together, and characters of those that wait.</summary>
    private const int MaxSize = 512 * 1024;

    /// <summary>
    /// How many lines from one address may be on their way to the user at once, while others from there wait. A distant user gets this many in a
    /// quarter of a second, so that senders at other addresses hardly wait.
    /// </summary>
    private const int MostOfHome = 60;

    private readonly Queue<Letter> underWay = new();
    private List<Draft> waiting = [];
    private long lastId;

    /// <summary>Bytes that a new connection would have to be sent again.</summary>
    public int Size { get; private set; }

    public delegate ReadOnlySpan<byte> Writing(long id);

    /// <param name="peer">Null while the connection is broken.</param>
    /// <param name="length">Characters.</param>
    /// <param name="write">Writes the line with the id that it gets, now or later.</param>
    public void Send(HubPeer? peer, HubPeer sender, int length, Writing write)
    {
        var draft = new Draft(sender.UserId, sender.Home, length, write);
        if (MayLeave(draft))
            Send(peer, draft);
        else if (waiting.Count < MaxLetters && waiting.Sum(static other => other.Length) < MaxSize)
            waiting.Add(draft);
    }

    /// <summary>Sends lines that have waited until others had arrived.</summary>
    public void SendWaiting(HubPeer? peer)
    {
        if (waiting.Count == 0 || (underWay.TryPeek(out var oldest) && !oldest.Receipt.HasArrived))
            return;

        var drafts = waiting;
        waiting = [];
        foreach (var draft in drafts)
        {
            if (MayLeave(draft))
                Send(peer, draft);
            else
                waiting.Add(draft);
        }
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

    /// <summary>Each sender's lines leave in their order, and he may always have one on its way.</summary>
    private bool MayLeave(Draft draft)
    {
        if (waiting.Exists(earlier => earlier.Sender == draft.Sender))
            return false;

        var (ofHome, ofSender) = (0, 0);
        foreach (var letter in underWay)
        {
            if (letter.Receipt.HasArrived || !letter.Home.Equals(draft.Home))
                continue;

            ofHome++;
            if (letter.Sender == draft.Sender)
                ofSender++;
        }

        return ofHome < MostOfHome || ofSender == 0;
    }

    private void Send(HubPeer? peer, Draft draft)
    {
        while (underWay.TryPeek(out var oldest) && (oldest.Receipt.HasArrived || underWay.Count >= MaxLetters || Size > MaxSize))
        {
            underWay.Dequeue();
            Size -= oldest.Message.Length;
        }

        // Ids follow the clock, so that even after a long absence they are above the last one that the user has seen.
        lastId = Math.Max(lastId + 1, DateTime.UtcNow.Ticks);
        Send(peer, new Letter(lastId, draft.Sender, draft.Home, draft.Write(lastId).ToArray()));
    }

    private void Send(HubPeer? peer, Letter letter)
    {
        underWay.Enqueue(letter);
        Size += letter.Message.Length;
        peer?.Send(letter.Message, receipt: letter.Receipt);
    }

    private sealed record Draft(string Sender, object Home, int Length, Writing Write);

    private sealed record Letter(long Id, string Sender, object Home, byte[] Message)
    {
        public Receipt Receipt { get; init; } = new();
    }
}
