namespace Sixfold.Online.Chat;

/// <summary>Who listens to a channel, and what was said last.</summary>
internal sealed class ChatChannel(string name, bool publishSubscribers)
{
    private const int MaxLines = 100;

    private readonly Queue<ChatLine> lines = new();

    public string Name { get; } = name;

    public bool PublishSubscribers { get; } = publishSubscribers;

    public List<ChatUser> Users { get; } = [];

    public long EmptySince { get; set; }

    public bool HasLines => lines.Count > 0;

    private long LastId { get; set; }

    public ChatLine Add(string sender, string text)
    {
        // Ids follow the clock, so that a restarted server continues above those that clients have seen.
        LastId = Math.Max(LastId + 1, DateTime.UtcNow.Ticks);
        var line = new ChatLine(LastId, sender, text);
        lines.Enqueue(line);
        if (lines.Count > MaxLines)
            lines.Dequeue();

        return line;
    }

    /// <summary>Forgets this line, unless it is gone already.</summary>
    public void Forget(long id)
    {
        if (lines.TryPeek(out var oldest) && oldest.Id == id)
            lines.Dequeue();
    }

    /// <summary>The last lines after this one, oldest first.</summary>
    public IReadOnlyList<ChatLine> After(long lastId, int most) => lines.Where(line => line.Id > lastId).TakeLast(most).ToArray();
}
