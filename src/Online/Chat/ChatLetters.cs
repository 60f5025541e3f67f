using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>Private lines on their way to one user. What a breaking connection has swallowed is sent again by the next one.</summary>
internal sealed class ChatLetters
{
    /// <summary>Of more than these the oldest are lost.</summary>
    private const int MaxLetters = 200;

    /// <summary>Bytes of them together.</summary>
    private const int MaxSize = 512 * 1024;

    private readonly Queue<(long Id, byte[] Message, Receipt Receipt)> underWay = new();
    private long lastId;

    /// <summary>Bytes that a new connection may be sent.</summary>
    public int Size { get; private set; }

    public delegate ReadOnlySpan<byte> Writing(long id);

    /// <param name="peer">Null while the connection is broken.</param>
    /// <param name="write">Writes the line with the id that it gets.</param>
    public void Send(HubPeer? peer, Writing write)
    {
        while (underWay.TryPeek(out var oldest) && (oldest.Receipt.HasArrived || underWay.Count >= MaxLetters || Size > MaxSize))
        {
            underWay.Dequeue();
            Size -= oldest.Message.Length;
        }

        // By the clock, so that a user who was away for long has seen none of those to come.
        lastId = Math.Max(lastId + 1, DateTime.UtcNow.Ticks);
        Send(peer, lastId, write(lastId).ToArray());
    }

    /// <param name="peer">The new connection.</param>
    /// <param name="lastSeen">The last line that came through before.</param>
    public void Begin(HubPeer peer, long lastSeen)
    {
        var left = underWay.Where(letter => letter.Id > lastSeen).ToArray();
        underWay.Clear();
        Size = 0;
        foreach (var (id, message, _) in left)
            Send(peer, id, message);
    }

    private void Send(HubPeer? peer, long id, byte[] message)
    {
        var receipt = new Receipt();
        underWay.Enqueue((id, message, receipt));
        Size += message.Length;
        peer?.Send(message, receipt: receipt);
    }
}
