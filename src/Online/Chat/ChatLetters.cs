using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>Private lines on their way to one user. What a breaking connection has swallowed is sent again by the next one.</summary>
internal sealed class ChatLetters
{
    /// <summary>Of more than these the oldest are lost.</summary>
    private const int MaxLetters = 200;

    private readonly Queue<(long Id, byte[] Message, Receipt Receipt)> underWay = new();
    private long lastId;

    public delegate ReadOnlySpan<byte> Writing(long id);

    /// <param name="peer">Null while the connection is broken.</param>
    /// <param name="write">Writes the line with the id that it gets.</param>
    public void Send(HubPeer? peer, Writing write)
    {
        while (underWay.TryPeek(out var oldest) && (oldest.Receipt.HasArrived || underWay.Count >= MaxLetters))
            underWay.Dequeue();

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
        foreach (var (id, message, _) in left)
            Send(peer, id, message);
    }

    private void Send(HubPeer? peer, long id, byte[] message)
    {
        var receipt = new Receipt();
        underWay.Enqueue((id, message, receipt));
        peer?.Send(message, receipt: receipt);
    }
}
