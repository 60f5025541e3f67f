using System.Buffers;
using LiteNetLib;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Links;

/// <summary>
/// One connection's messages, readable for its two ends only. The keys come from the player's token and from what both ends
/// drew for this connection, so nothing opens that somebody else wrote, changed or recorded.
/// What a room sends to all its members alike is signed once, with a key that the room shares.
/// </summary>
internal sealed class SecureChannel
{
    /// <summary>Bytes that each end draws.</summary>
    public const int DrawSize = 16;

    /// <summary>Of the network library: one for what is ordered, one for what is urgent.</summary>
    public const byte LaneCount = 2;

    private readonly NetPeer peer;
    private readonly PacketSeal outgoing;
    private readonly PacketSeal incoming;
    private SharedSeal? shared;

    /// <summary>By the two reliable kinds of <see cref="Delivery"/>.</summary>
    private readonly MessageParts ordered = new();
    private readonly MessageParts urgent = new();

    public SecureChannel(NetPeer peer, RealtimeToken token, OnlineService service, ReadOnlySpan<byte> serverDraw, ReadOnlySpan<byte> clientDraw, bool isServer)
    {
        this.peer = peer;
        var keys = token.DeriveKeys([(byte)service, .. serverDraw, .. clientDraw], 2 * PacketSeal.KeySize);
        var toServer = new PacketSeal(keys.AsSpan(0, PacketSeal.KeySize));
        var toClient = new PacketSeal(keys.AsSpan(PacketSeal.KeySize));
        (outgoing, incoming) = isServer ? (toClient, toServer) : (toServer, toClient);
    }

    public static Delivery DeliveryOf(DeliveryMethod method, byte lane) => method switch
    {
        DeliveryMethod.Unreliable => Delivery.Fleeting,
        _ when lane == 0 => Delivery.Ordered,
        _ => Delivery.Urgent,
    };

    public static bool GoesOn(ReadOnlySpan<byte> packet) => !packet.IsEmpty && ((PacketKind)packet[0]).HasFlag(PacketKind.GoesOn);

    /// <summary>One thread at a time.</summary>
    /// <param name="receipt">Told when the message has arrived.</param>
    public void Send(ReadOnlySpan<byte> message, Delivery delivery, Receipt? receipt = null)
    {
        do
        {
            var part = MessageParts.Take(ref message, delivery);
            Close(message.IsEmpty ? PacketKind.Own : PacketKind.Own | PacketKind.GoesOn, part, delivery, message.IsEmpty ? receipt : null);
        }
        while (!message.IsEmpty);
    }

    /// <summary>Sends what a <see cref="SharedSeal"/> has signed, whose key the other end has.</summary>
    public void SendShared(ReadOnlySpan<byte> packet, Delivery delivery) => Pass(packet, delivery, null);

    /// <summary>On both ways, so that nothing signed with it comes before it.</summary>
    public void ShareKey(ReadOnlySpan<byte> key)
    {
        Close(PacketKind.SharedKey, key, Delivery.Ordered, null);
        Close(PacketKind.SharedKey, key, Delivery.Urgent, null);
    }

    /// <param name="buffer">Receives the message; as long as the packet at least.</param>
    /// <param name="message">Good until the next call; empty for what only this class needs to know.</param>
    /// <returns>False when the packet isn't the other end's, or came before.</returns>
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
            case PacketKind.Own:
                return incoming.TryOpen(packet, delivery, buffer, out message);
            case PacketKind.Shared:
                return shared is not null && shared.TryOpen(packet, delivery, out message);
            case PacketKind.SharedKey when incoming.TryOpen(packet, delivery, buffer, out var key):
                if (key.Length != SharedSeal.KeySize)
                    return false;

                // It comes twice.
                if (shared is null || !key.SequenceEqual(shared.Key))
                    shared = new SharedSeal(key.ToArray());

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
            peer.Send(packet, DeliveryMethod.Unreliable);
        else if (receipt is null)
            peer.Send(packet, LaneOf(delivery), DeliveryMethod.ReliableOrdered);
        else
            peer.SendWithDeliveryEvent(packet, LaneOf(delivery), DeliveryMethod.ReliableOrdered, receipt);
    }

    private static byte LaneOf(Delivery delivery) => delivery == Delivery.Urgent ? (byte)1 : (byte)0;
}
