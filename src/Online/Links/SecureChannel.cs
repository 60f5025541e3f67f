using System.Buffers;
using System.Buffers.Binary;
using System.Security.Cryptography;
using LiteNetLib;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Links;

/// <summary>
/// One connection's messages, readable for its two ends only. The keys come from the player's token and from what both ends
/// drew for this connection, so nothing opens that somebody else wrote, changed or recorded.
/// What a match room sends to its players is the exception: it holds no private word and goes out several times as often as
/// all else, so only the first message, which proves who the server is, is closed.
/// </summary>
internal sealed class SecureChannel
{
    /// <summary>Bytes that each end draws.</summary>
    public const int DrawSize = 16;

    private const int KeySize = 32;
    private const int TagSize = 16;
    private const int NumberSize = 4;

    private readonly NetPeer peer;
    private readonly bool sendsClear;
    private readonly bool receivesClear;
    private readonly AesGcm outgoing;
    private readonly AesGcm incoming;

    /// <summary>Reliable messages arrive all and in order, so both ends count them and no number travels.</summary>
    private ulong sent;
    private ulong received;
    private uint sentUnreliable;

    /// <summary>The newest unreliable number, and a bit for each of the 64 up to it that was here.</summary>
    private uint newest;
    private ulong seen;

    public SecureChannel(NetPeer peer, RealtimeToken token, OnlineService service, ReadOnlySpan<byte> serverDraw, ReadOnlySpan<byte> clientDraw, bool isServer)
    {
        this.peer = peer;
        sendsClear = isServer && service == OnlineService.Rooms;
        receivesClear = !isServer && service == OnlineService.Rooms;
        var keys = token.DeriveKeys([(byte)service, .. serverDraw, .. clientDraw], 2 * KeySize);
        var toServer = new AesGcm(keys.AsSpan(0, KeySize), TagSize);
        var toClient = new AesGcm(keys.AsSpan(KeySize), TagSize);
        (outgoing, incoming) = isServer ? (toClient, toServer) : (toServer, toClient);
    }

    /// <summary>One thread at a time.</summary>
    public void Send(ReadOnlySpan<byte> message, bool reliable)
    {
        var method = reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable;
        if (sendsClear && sent > 0)
        {
            peer.Send(message, method);
            return;
        }

        var start = reliable ? 0 : NumberSize;
        var number = reliable ? sent + 1 : checked(sentUnreliable + 1);
        var buffer = ArrayPool<byte>.Shared.Rent(start + message.Length + TagSize);
        try
        {
            var packet = buffer.AsSpan(0, start + message.Length + TagSize);
            if (!reliable)
                BinaryPrimitives.WriteUInt32LittleEndian(packet, (uint)number);

            outgoing.Encrypt(Nonce(stackalloc byte[12], number, reliable), message, packet[start..^TagSize], packet[^TagSize..]);
            peer.Send(packet, method);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }

        // Only now, because a message that is too long never left.
        if (reliable)
            sent = number;
        else
            sentUnreliable = (uint)number;
    }

    /// <param name="buffer">Receives the message; as long as the packet at least.</param>
    /// <returns>False when the packet isn't the other end's, or came before.</returns>
    public bool TryOpen(ReadOnlySpan<byte> packet, bool reliable, Span<byte> buffer, out ReadOnlySpan<byte> message)
    {
        message = packet;
        if (receivesClear && received > 0)
            return true;

        var start = reliable ? 0 : NumberSize;
        if (packet.Length < start + TagSize)
            return false;

        var number = reliable ? received + 1 : BinaryPrimitives.ReadUInt32LittleEndian(packet);
        if (!reliable && WasHere((uint)number))
            return false;

        var content = buffer[..(packet.Length - start - TagSize)];
        try
        {
            incoming.Decrypt(Nonce(stackalloc byte[12], number, reliable), packet[start..^TagSize], packet[^TagSize..], content);
        }
        catch (AuthenticationTagMismatchException)
        {
            return false;
        }

        if (reliable)
            received = number;
        else
            Remember((uint)number);

        message = content;
        return true;
    }

    private static ReadOnlySpan<byte> Nonce(Span<byte> nonce, ulong number, bool reliable)
    {
        BinaryPrimitives.WriteUInt64LittleEndian(nonce, number);
        BinaryPrimitives.WriteInt32LittleEndian(nonce[8..], reliable ? 1 : 0);
        return nonce;
    }

    private bool WasHere(uint number) => number <= newest && (newest - number >= 64 || (seen >> (int)(newest - number) & 1) != 0);

    private void Remember(uint number)
    {
        if (number > newest)
        {
            seen = number - newest < 64 ? seen << (int)(number - newest) : 0;
            newest = number;
        }

        seen |= 1UL << (int)(newest - number);
    }
}
