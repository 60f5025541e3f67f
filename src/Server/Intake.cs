using Sixfold.Online;
using Sixfold.Online.Links;

namespace Sixfold.Server;

/// <summary>
/// Passes on what one client sends, at a pace that the other clients' connections can bear. What comes faster waits here, in its order, and
/// a client that keeps on is cut off. Nothing is held against a client for what others send it, or for answers that they make it give.
/// </summary>
/// <param name="messages">How many a second.</param>
/// <param name="bytes">How many a second; a long message takes the time of several.</param>
/// <param name="burst">How many seconds' worth may pass at once.</param>
/// <param name="patience">How many seconds' worth may wait before the client is cut off.</param>
internal sealed class Intake(double messages, double bytes, double burst, double patience)
{
    /// <summary>Bytes that may wait while <see cref="IsClosed"/>.</summary>
    private const int MostBehindClosedDoors = 32 * 1024;

    /// <summary>Bytes of memory that each waiting message takes besides its own.</summary>
    private const int PacketCost = 100;

    private readonly Queue<Waiting> ordered = [];
    private readonly Queue<Waiting> urgent = [];

    /// <summary>The time, in seconds, up to which the messages so far have used the client's pace.</summary>
    private double usedUntil;

    /// <summary>
    /// Answers that other clients have made necessary and that haven't come yet. They don't count as messages of this client.
    /// </summary>
    private int owed;

    /// <summary>Bytes that wait here.</summary>
    private int size;

    private static double Now => OnlineClock.Milliseconds / 1000.0;

    /// <summary>The last message that passed was such an answer. The clients it goes to need not answer it in turn.</summary>
    public bool IsAnswer { get; private set; }

    /// <summary>While true nothing passes, because an earlier message still waits for the hub.</summary>
    public bool IsClosed { get; set; }

    /// <summary>The client should send no more while this is closed.</summary>
    public bool IsFull => IsClosed && size > MostBehindClosedDoors;

    /// <summary>Another client's message makes this one answer. Safe to call from any thread.</summary>
    public void Owe()
    {
        // There is a limit, so that nobody saves up answers for later.
        if (Volatile.Read(ref owed) < messages * burst)
            Interlocked.Increment(ref owed);
    }

    /// <returns>False when the client sends too much and has to be cut off.</returns>
    /// <param name="isDue">False when the message waits; one that may get lost is dropped instead.</param>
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

    /// <summary>Takes the next message that has waited long enough.</summary>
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
