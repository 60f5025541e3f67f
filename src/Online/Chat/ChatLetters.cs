using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>
/// Private lines on their way to one user. Lines lost with a broken connection are sent again over the next one. Who doesn't keep up with what he is
/// sent may lose some of it; his senders don't notice. Each line costs the server as much as any other, however many there are.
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
    private readonly Dictionary<object, Home> homes = [];

    /// <summary>How many lines each sender has here, under way or waiting.</summary>
    private readonly Dictionary<string, int> ofSenders = [];

    /// <summary>Where somebody waits, once for each line that is no longer under way.</summary>
    private readonly Queue<Home> relieved = new();
    private int waiting;
    private int waitingSize;
    private long lastId;

    /// <summary>Bytes that a new connection would have to be sent again.</summary>
    public int Size { get; private set; }

    public delegate ReadOnlySpan<byte> Writing(long id);

    /// <summary>Each sender's lines leave in their order, and he may always have one on its way.</summary>
    /// <param name="peer">Null while the connection is broken.</param>
    /// <param name="length">Characters.</param>
    /// <param name="write">Writes the line with the id that it gets, now or later.</param>
    public void Send(HubPeer? peer, HubPeer sender, int length, Writing write)
    {
        var home = homes.GetValueOrDefault(sender.Home) ?? new Home(sender.Home);
        var draft = new Draft(sender.UserId, home, length, write);
        var ofSender = ofSenders.GetValueOrDefault(draft.Sender);
        var waits = ofSender > 0 && (home.Waiting.Count > 0 || home.UnderWay >= MostOfHome);
        if (waits && (waiting >= MaxLetters || waitingSize >= MaxSize))
            return;

        ofSenders[draft.Sender] = ofSender + 1;
        if (!waits)
        {
            Send(peer, draft);
            return;
        }

        home.Waiting.Enqueue(draft);
        waiting++;
        waitingSize += length;
    }

    /// <summary>Sends lines that have waited until others had arrived.</summary>
    public void SendWaiting(HubPeer? peer)
    {
        while (underWay.TryPeek(out var oldest) && oldest.Receipt.HasArrived)
            ForgetOldest();

        while (relieved.TryDequeue(out var home))
        {
            if (!home.Waiting.TryDequeue(out var draft))
                continue;

            waiting--;
            waitingSize -= draft.Length;
            Send(peer, draft);
        }
    }

    /// <param name="peer">The new connection.</param>
    /// <param name="lastSeen">The last line that came through before.</param>
    public void Begin(HubPeer peer, long lastSeen)
    {
        while (underWay.TryPeek(out var oldest) && oldest.Id <= lastSeen)
            ForgetOldest();

        for (var left = underWay.Count; left > 0; left--)
        {
            var letter = underWay.Dequeue() with { Receipt = new Receipt() };
            underWay.Enqueue(letter);
            peer.Send(letter.Message, receipt: letter.Receipt);
        }
    }

    private void Send(HubPeer? peer, Draft draft)
    {
        while (underWay.TryPeek(out var oldest) && (oldest.Receipt.HasArrived || underWay.Count >= MaxLetters || Size > MaxSize))
            ForgetOldest();

        // Ids follow the clock, so that even after a long absence they are above the last one that the user has seen.
        lastId = Math.Max(lastId + 1, DateTime.UtcNow.Ticks);
        var letter = new Letter(lastId, draft.Sender, draft.Home, draft.Write(lastId).ToArray());
        underWay.Enqueue(letter);
        Size += letter.Message.Length;
        if (draft.Home.UnderWay++ == 0)
            homes[draft.Home.Place] = draft.Home;

        peer?.Send(letter.Message, receipt: letter.Receipt);
    }

    private void ForgetOldest()
    {
        var letter = underWay.Dequeue();
        Size -= letter.Message.Length;
        if (--ofSenders[letter.Sender] == 0)
            ofSenders.Remove(letter.Sender);

        letter.Home.UnderWay--;
        if (letter.Home.Waiting.Count > 0)
            relieved.Enqueue(letter.Home);
        else if (letter.Home.UnderWay == 0)
            homes.Remove(letter.Home.Place);
    }

    /// <summary>All who write from one address.</summary>
    private sealed class Home(object place)
    {
        public object Place { get; } = place;

        public Queue<Draft> Waiting { get; } = new();

        public int UnderWay { get; set; }
    }

    private sealed record Draft(string Sender, Home Home, int Length, Writing Write);

    private sealed record Letter(long Id, string Sender, Home Home, byte[] Message)
    {
        public Receipt Receipt { get; init; } = new();
    }
}
