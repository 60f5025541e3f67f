using Sixfold.Online.Links;

namespace Sixfold.Online.Rooms;

/// <summary>
/// What the room sent, in its order. Passes it on at once while nothing holds it back: neither a pause,
/// nor, for objects and calls, the lack of a level to hold them.
/// </summary>
internal sealed class RoomInbox(MessageHandler deliver)
{
    private readonly Queue<byte[]> waiting = new();
    private readonly Queue<byte[]> waitingForLevel = new();

    public bool IsRunning { get; set; } = true;

    public bool HasLevel { get; set; }

    /// <summary>Nothing older waits, so what comes in now can be delivered now.</summary>
    public bool IsUpToDate => IsRunning && waiting.Count == 0 && (!HasLevel || waitingForLevel.Count == 0);

    public void Receive(ReadOnlySpan<byte> message)
    {
        if (IsUpToDate)
            Pass(message);
        else
            waiting.Enqueue(message.ToArray());
    }

    /// <summary>Adds a message from this client to itself, which is only delivered in the next dispatch.</summary>
    public void Add(byte[] message) => waiting.Enqueue(message);

    public void Deliver()
    {
        while (IsRunning && HasLevel && waitingForLevel.TryDequeue(out var message))
            deliver(message);

        // Delivers only what is here now: if a callback makes a call to this client, that belongs to the next frame.
        for (var left = waiting.Count; left > 0 && IsRunning && waiting.TryDequeue(out var message); left--)
            Pass(message);
    }

    /// <summary>Begins anew for another room, or for none.</summary>
    public void Reset()
    {
        waiting.Clear();
        waitingForLevel.Clear();
        HasLevel = false;
    }

    private void Pass(ReadOnlySpan<byte> message)
    {
        if (!HasLevel && (RoomNotice)message[0] is RoomNotice.Call or RoomNotice.MasterCall or RoomNotice.ObjectCreated or RoomNotice.ObjectDestroyed)
            waitingForLevel.Enqueue(message.ToArray());
        else
            deliver(message);
    }
}
