using System.Buffers.Binary;

namespace Sixfold.Online.Links;

/// <summary>
/// Ends every packet of a connection, the network library's own included, with a number and a signature. Packets that others send in one
/// end's name are recognised by it and dropped, before they are counted or answered.
/// </summary>
internal sealed class PacketMark(ReadOnlySpan<byte> outgoingKey, ReadOnlySpan<byte> incomingKey)
{
    public const int KeySize = SipHash.KeySize;

    /// <summary>Bytes that a packet is longer with it.</summary>
    public const int Size = sizeof(uint) + sizeof(ulong);

    private readonly SipHash outgoing = new(outgoingKey);
    private readonly SipHash incoming = new(incomingKey);
    private readonly PacketNumbers numbers = new();
    private int lastNumber;

    /// <summary>The other end has shown that it holds the keys.</summary>
    public bool IsProven { get; private set; }

    /// <summary>Safe to call from any thread.</summary>
    /// <param name="packet"><see cref="Size"/> longer than what is signed.</param>
    public void Put(Span<byte> packet)
    {
        BinaryPrimitives.WriteInt32LittleEndian(packet[^Size..], Interlocked.Increment(ref lastNumber));
        BinaryPrimitives.WriteUInt64LittleEndian(packet[^sizeof(ulong)..], outgoing.Compute(packet[..^sizeof(ulong)]));
    }

    /// <returns>False when the packet wasn't written with the connection's key, or has come before.</returns>
    public bool IsOn(ReadOnlySpan<byte> packet)
    {
        if (packet.Length <= Size || incoming.Compute(packet[..^sizeof(ulong)]) != BinaryPrimitives.ReadUInt64LittleEndian(packet[^sizeof(ulong)..]))
            return false;

        var number = BinaryPrimitives.ReadUInt32LittleEndian(packet[^Size..]);
        if (!numbers.IsDue(number, Delivery.Fleeting))
            return false;

        numbers.Remember(number, Delivery.Fleeting);
        IsProven = true;
        return true;
    }
}
