using Sixfold.Online;
using Sixfold.Online.Links;

namespace Sixfold.Server;

/// <summary>
/// What one client sends, at a pace that everybody else's line can bear. What comes faster waits here, in its order, and only who goes on
/// like that is cut off: never who has to listen, nor who answers others.
/// </summary>
/// <param name="messages">A second.</param>
/// <param name="bytes">A second; a long message takes the time of several.</param>
/// <param name="burst">Seconds' worth that may pass at once.</param>
/// <param name="patience">Seconds' worth that may wait.</param>
internal sealed class Intake(double messages, double bytes, double burst, double patience)
{
    /// <summary>Bytes that may wait while it is closed.</summary>
    private const int MostBehindClosedDoors = 32 * 1024;

    /// <summary>Bytes that each of them takes besides its own.</summary>
    private const int PacketCost = 100;

    private readonly Queue<Waiting> ordered = [];
    private readonly Queue<Waiting> urgent = [];

    /// <summary>Until when his time is used up, in seconds.</summary>
    private double usedUntil;

    /// <summary>Messages that others have made him send.</summary>
    private int owed;

    /// <summary>Bytes that wait.</summary>
    private int size;

    private static double Now => OnlineClock.Milliseconds / 1000.0;

    /// <summary>The last message that passed was one of those, and makes nobody else owe any.</summary>
    public bool IsAnswer { get; private set; }

    /// <summary>Nothing passes: something that came before waits for its turn.</summary>
    public bool IsClosed { get; set; }

    /// <summary>No more should come while it is closed.</summary>
    public bool IsFull => IsClosed && size > MostBehindClosedDoors;

    /// <summary>Others make him say something. Safe to call from any thread.</summary>
    public void Owe()
    {
        // Nobody saves up for later.
        if (Volatile.Read(ref owed) < messages * burst)
            Interlocked.Increment(ref owed);
    }

    /// <returns>False when it is too much.</returns>
    /// <param name="isDue">False when it waits; a fleeting one is forgotten.</param>
    public bool Take(ReadOnlySpan<byte> packet, Delivery delivery, out bool isDue)
    {
        // The parts of a long message count by their size alone.
        var least = SecureChannel.GoesOn(packet) ? 0 : 1 / messages;
        var isAnswer = least > 0 && Volatile.Read(ref owed) > 0;
        if (isAnswer)
            Interlocked.Decrement(ref owed);

        usedUntil = Math.Max(usedUntil, Now) + Math.Max(least, packet.Length / bytes) - (isAnswer ? least : 0);
        var due = usedUntil - burst;
        var queue = delivery == Delivery.Urgent ? urgent : ordered;
        isDue = !IsClosed && due <= Now && (delivery == Delivery.Fleeting || queue.Count == 0);
        if (isDue)
            IsAnswer = isAnswer;

        if (due > Now + patience)
            return false;

        if (!isDue && delivery != Delivery.Fleeting)
        {
            queue.Enqueue(new Waiting(packet.ToArray(), delivery, due, isAnswer));
            size += packet.Length + PacketCost;
        }

        return true;
    }

    /// <summary>The next that has waited long enough.</summary>
    public bool TryRelease(out byte[] packet, out Delivery delivery)
    {
        var queue = urgent.TryPeek(out var next) && next.Due <= Now ? urgent : ordered;
        if (IsClosed || !queue.TryPeek(out next) || next.Due > Now)
        {
            (packet, delivery) = ([], default);
            return false;
        }

        queue.Dequeue();
        size -= next.Packet.Length + PacketCost;
        (packet, delivery, IsAnswer) = (next.Packet, next.Delivery, next.IsAnswer);
        return true;
    }

    private readonly record struct Waiting(byte[] Packet, Delivery Delivery, double Due, bool IsAnswer);
}
