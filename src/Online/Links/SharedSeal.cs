using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Sixfold.Online.Links;

/// <summary>
/// Signs what goes to all members of a room, once for all of them, with a key that they share; or checks it. Such messages hold no
/// private word, so they stay readable, but nobody on the way can change one or add his own. The members trust each other not to.
/// </summary>
internal sealed class SharedSeal
{
    public const int KeySize = SipHash.KeySize;

    private const int NumberAt = 1;
    private const int DeliveryAt = NumberAt + sizeof(uint);
    private const int HeadSize = DeliveryAt + 1;
    private const int SignatureSize = sizeof(ulong);

    private readonly SipHash signature;
    private readonly PacketNumbers numbers = new(isGapless: false);
    private byte[] packet = new byte[256];

    public SharedSeal()
        : this(RandomNumberGenerator.GetBytes(KeySize))
    {
    }

    public SharedSeal(byte[] key)
    {
        Key = key;
        signature = new SipHash(key);
    }

    public byte[] Key { get; }

    /// <param name="rest">The message; then what of it goes into the next packet.</param>
    /// <returns>The packet, good until the next call.</returns>
    public ReadOnlySpan<byte> Sign(ref ReadOnlySpan<byte> rest, Delivery delivery)
    {
        var message = MessageParts.Take(ref rest, delivery);
        var signed = HeadSize + message.Length;
        if (packet.Length < signed + SignatureSize)
            packet = new byte[2 * (signed + SignatureSize)];

        packet[0] = (byte)(rest.IsEmpty ? PacketKind.Shared : PacketKind.Shared | PacketKind.GoesOn);
        BinaryPrimitives.WriteUInt32LittleEndian(packet.AsSpan(NumberAt), numbers.Next(delivery));
        packet[DeliveryAt] = (byte)delivery;
        message.CopyTo(packet.AsSpan(HeadSize));
        BinaryPrimitives.WriteUInt64LittleEndian(packet.AsSpan(signed), signature.Compute(packet.AsSpan(0, signed)));
        return packet.AsSpan(0, signed + SignatureSize);
    }

    /// <returns>False when nobody who has the key wrote this, or when it came before.</returns>
    public bool TryOpen(ReadOnlySpan<byte> signed, Delivery delivery, out ReadOnlySpan<byte> message)
    {
        message = default;
        if (signed.Length < HeadSize + SignatureSize || signed[DeliveryAt] != (byte)delivery)
            return false;

        var number = BinaryPrimitives.ReadUInt32LittleEndian(signed[NumberAt..]);
        if (!numbers.IsDue(number, delivery)
            || signature.Compute(signed[..^SignatureSize]) != BinaryPrimitives.ReadUInt64LittleEndian(signed[^SignatureSize..]))
            return false;

        numbers.Remember(number, delivery);
        message = signed[HeadSize..^SignatureSize];
        return true;
    }
}
