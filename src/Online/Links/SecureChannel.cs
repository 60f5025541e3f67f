using System.Buffers;
using LiteNetLib;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Links;

/// <summary>
/// One connection's messages. The keys come from the player's token and from random numbers of both ends. So messages that others have
/// written, changed or recorded are refused, and only the two ends can read them, except those that all members of a room hear.
/// </summary>
internal sealed class SecureChannel
{
    /// <summary>Of the network library: one for what is ordered, one for what is urgent.</summary>
    public const byte LaneCount = 2;

    private readonly PacketSeal outgoing;
    private readonly PacketSeal incoming;

    /// <summary>By the two reliable kinds of <see cref="Delivery"/>.</summary>
    private readonly MessageParts ordered = new();
    private readonly MessageParts urgent = new();

    /// <summary>Reliable packets that have come, by lane, counted as the network library numbers them.</summary>
    private readonly int[] arrived = new int[LaneCount];

    public SecureChannel(RealtimeToken token, Hello hello, bool isServer)
    {
        const int KeysSize = PacketSeal.KeySize + PacketMark.KeySize;
        var keys = token.DeriveKeys([(byte)hello.Service, .. hello.Pass, .. hello.Draw], 2 * KeysSize);
        var (own, other) = isServer ? (keys[KeysSize..], keys[..KeysSize]) : (keys[..KeysSize], keys[KeysSize..]);
        outgoing = new PacketSeal(own.AsSpan(0, PacketSeal.KeySize));
        incoming = new PacketSeal(other.AsSpan(0, PacketSeal.KeySize));
        Mark = new PacketMark(own.AsSpan(PacketSeal.KeySize), other.AsSpan(PacketSeal.KeySize));
    }

    /// <summary>Set once the network library has made it, and before anything is sent.</summary>
    public NetPeer? Peer { get; set; }

    public PacketMark Mark { get; }

    /// <summary>A message came without the other end's mark. If none with a mark has come before, the client's token is wrong.</summary>
    public bool IsDoubted { get; set; }

    /// <summary>Nothing more comes of it, so the other end may begin anew from the same place.</summary>
    public bool IsOver { get; set; }

    /// <summary>Too much waits here already, so the other end has to slow down; see <see cref="IsNext"/>.</summary>
    public bool IsFull { get; set; }

    public ResendPace Pace { get; } = new();

    public static Delivery DeliveryOf(DeliveryMethod method, byte lane) => method switch
    {
        DeliveryMethod.Unreliable => Delivery.Fleeting,
        _ when lane == 0 => Delivery.Ordered,
        _ => Delivery.Urgent,
    };

    public static bool GoesOn(ReadOnlySpan<byte> packet) => !packet.IsEmpty && ((PacketKind)packet[0]).HasFlag(PacketKind.GoesOn);

    /// <summary>A reliable packet has come.</summary>
    public void Count(byte lane) => arrived[lane] = (arrived[lane] + 1) % NetConstants.MaxSequence;

    /// <summary>
    /// While this packet is missing, the other end sends only some more beyond it. If all were missing, it would send them all again and
    /// again.
    /// </summary>
    public bool IsNext(byte lane, int number) => lane < LaneCount && arrived[lane] == number;

    /// <summary>One thread at a time.</summary>
    /// <param name="receipt">Told of each part that has arrived.</param>
    public void Send(ReadOnlySpan<byte> message, Delivery delivery, Receipt? receipt = null)
    {
        do
        {
            var part = MessageParts.Take(ref message, delivery);
            if (!message.IsEmpty)
                receipt?.Extend();

            Close(message.IsEmpty ? PacketKind.Private : PacketKind.Private | PacketKind.GoesOn, part, delivery, receipt);
        }
        while (!message.IsEmpty);
    }

    /// <summary>Sends what all members of a room hear.</summary>
    /// <inheritdoc cref="Send"/>
    public void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery, Receipt? receipt = null)
    {
        do
        {
            var part = MessageParts.Take(ref message, delivery);
            if (!message.IsEmpty)
                receipt?.Extend();

            var size = part.Length + 1;
            var buffer = ArrayPool<byte>.Shared.Rent(size);
            buffer[0] = (byte)(message.IsEmpty ? PacketKind.Public : PacketKind.Public | PacketKind.GoesOn);
            part.CopyTo(buffer.AsSpan(1));
            Pass(buffer.AsSpan(0, size), delivery, receipt);
            ArrayPool<byte>.Shared.Return(buffer);
        }
        while (!message.IsEmpty);
    }

    /// <param name="buffer">Receives the message; as long as the packet at least.</param>
    /// <param name="message">Good until the next call; empty while it goes on.</param>
    /// <returns>False when no honest end sends this, or when it came before.</returns>
    public bool TryOpen(ReadOnlySpan<byte> packet, Delivery delivery, Span<byte> buffer, out ReadOnlySpan<byte> message)
    {
        message = default;
        if (packet.IsEmpty || !TryOpenPart(packet, delivery, buffer, out message))
            return false;

        var goesOn = GoesOn(packet);
        return delivery switch
        {
            Delivery.Fleeting => !goesOn,
            Delivery.Ordered => ordered.TryJoin(goesOn, ref message),
            _ => urgent.TryJoin(goesOn, ref message),
        };
    }

    private bool TryOpenPart(ReadOnlySpan<byte> packet, Delivery delivery, Span<byte> buffer, out ReadOnlySpan<byte> message)
    {
        message = default;
        switch ((PacketKind)packet[0] & ~PacketKind.GoesOn)
        {
            case PacketKind.Private:
                return incoming.TryOpen(packet, delivery, buffer, out message);
            case PacketKind.Public:
                message = packet[1..];
                return true;
            default:
                return false;
        }
    }

    private void Close(PacketKind kind, ReadOnlySpan<byte> message, Delivery delivery, Receipt? receipt)
    {
        var size = message.Length + PacketSeal.Overhead;
        var buffer = ArrayPool<byte>.Shared.Rent(size);
        try
        {
            outgoing.Close(kind, message, delivery, buffer.AsSpan(0, size));
            Pass(buffer.AsSpan(0, size), delivery, receipt);
        }
        catch (TooBigPacketException)
        {
            outgoing.TakeBack(delivery);
            throw;
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    private void Pass(ReadOnlySpan<byte> packet, Delivery delivery, Receipt? receipt)
    {
        if (delivery == Delivery.Fleeting)
            Peer!.Send(packet, DeliveryMethod.Unreliable);
        else if (receipt is null)
            Peer!.Send(packet, LaneOf(delivery), DeliveryMethod.ReliableOrdered);
        else
            Peer!.SendWithDeliveryEvent(packet, LaneOf(delivery), DeliveryMethod.ReliableOrdered, receipt);
    }

    private static byte LaneOf(Delivery delivery) => delivery == Delivery.Urgent ? (byte)1 : (byte)0;
}
