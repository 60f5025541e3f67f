using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Sixfold.Online.Links;

/// <summary>Encrypts packets, or decrypts them, with a key that only the two ends have. One direction, one thread at a time.</summary>
internal sealed class PacketSeal(ReadOnlySpan<byte> key)
{
    public const int KeySize = 32;

    /// <summary>Bytes that a packet is longer than its message.</summary>
    public const int Overhead = HeadSize + TagSize;

    private const int HeadSize = 1 + sizeof(uint);

    /// <summary>The longest there is, and the only one that macOS takes.</summary>
    private const int TagSize = 16;

    private readonly AesGcm cipher = new(key, TagSize);
    private readonly PacketNumbers numbers = new();

    /// <param name="packet"><see cref="Overhead"/> longer than the message.</param>
    public void Close(PacketKind kind, ReadOnlySpan<byte> message, Delivery delivery, Span<byte> packet)
    {
        var number = numbers.Next(delivery);
        packet[0] = (byte)kind;
        BinaryPrimitives.WriteUInt32LittleEndian(packet[1..], number);
        cipher.Encrypt(Nonce(stackalloc byte[12], kind, number, delivery), message, packet[HeadSize..^TagSize], packet[^TagSize..]);
    }

    /// <summary>The last packet never left.</summary>
    public void TakeBack(Delivery delivery) => numbers.TakeBack(delivery);

    /// <param name="buffer">Receives the message; as long as the packet at least.</param>
    /// <returns>False when the packet wasn't written with the key, or has come before.</returns>
    public bool TryOpen(ReadOnlySpan<byte> packet, Delivery delivery, Span<byte> buffer, out ReadOnlySpan<byte> message)
    {
        message = default;
        if (packet.Length < Overhead)
            return false;

        var number = BinaryPrimitives.ReadUInt32LittleEndian(packet[1..]);
        if (!numbers.IsDue(number, delivery))
            return false;

        var content = buffer[..(packet.Length - Overhead)];
        try
        {
            cipher.Decrypt(Nonce(stackalloc byte[12], (PacketKind)packet[0], number, delivery), packet[HeadSize..^TagSize], packet[^TagSize..], content);
        }
        catch (AuthenticationTagMismatchException)
        {
            return false;
        }

        numbers.Remember(number, delivery);
        message = content;
        return true;
    }

    private static ReadOnlySpan<byte> Nonce(Span<byte> nonce, PacketKind kind, uint number, Delivery delivery)
    {
        nonce.Clear();
        BinaryPrimitives.WriteUInt32LittleEndian(nonce, number);
        nonce[4] = (byte)delivery;
        nonce[5] = (byte)kind;
        return nonce;
    }
}
