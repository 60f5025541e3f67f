using System.Buffers.Binary;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Sixfold.Online.Links;

/// <summary>
/// Sees each packet before the network library does and after it: marks those that leave, drops those that were sent in another's name, and
/// times the pings.
/// </summary>
/// <param name="find">The connection to this place; null where there is none.</param>
/// <param name="findMoved">
/// At a server: the place from which the client with this number wrote before, when a packet comes from another one.
/// </param>
internal sealed class PacketGate(Func<IPEndPoint, SecureChannel?> find, Func<int, IPEndPoint?>? findMoved = null) : PacketLayerBase(PacketMark.Size)
{
    /// <summary>Milliseconds of silence after which a packet without the connection's mark may end it.</summary>
    private const int LongestSilence = 1500;

    // Kinds of the network library's packets, in the lower bits of their first byte.
    private const int Kinds = 0x1f;
    private const int Unreliable = 0;
    private const int Single = 1;
    private const int Reliable = 2;
    private const int Ping = 4;
    private const int Pong = 5;

    /// <summary>Begins a connection, and ends one that is there.</summary>
    private const int Knock = 6;
    private const int Welcome = 7;

    /// <summary>
    /// The network library's packet that ends a connection. A client accepts it without a mark until the server has proven itself, since a
    /// server that refuses the token doesn't have the connection's keys.
    /// </summary>
    private const int Farewell = 8;

    /// <summary>What is said without a connection.</summary>
    private const int Loose = 9;

    /// <summary>
    /// The network library's packet for unknown places. With one byte it asks a client whether its address has changed, and a long one is the
    /// client's answer. With two bytes it ends a connection, or is answered with itself where there is none, which two servers would repeat for
    /// ever.
    /// </summary>
    private const int UnknownPeer = 15;

    /// <summary>Position of the client's number in that answer.</summary>
    private const int NumberAt = 11;

    /// <summary>Position of the lane in a reliable packet, in which each lane has this many kinds of delivery.</summary>
    private const int LaneAt = 3;
    private const int KindsOfLane = 4;

    /// <summary>The other end has another version of the network library.</summary>
    private const int WrongProtocol = 16;

    /// <summary>Several in one.</summary>
    private const int Merged = 13;

    private bool IsServer => findMoved is not null;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        switch (data[0] & Kinds)
        {
            case Welcome or Loose or WrongProtocol:
            case Knock when find(endPoint) is not { Mark.IsProven: true, IsOver: false } || IsSilent(endPoint):
            case UnknownPeer when !IsServer && (length == 1 || (length == 2 && IsSilent(endPoint))):
                break;
            case Knock:
            case UnknownPeer when length <= 2:
                length = 0;
                break;
            case UnknownPeer when IsServer && endPoint is not NetPeer:
                // Cut short, the packet tells its sender that the server doesn't know it.
                if (!TakeMark(FindMoved(data, length), data, ref length))
                    length = 2;

                break;
            case var kind when find(endPoint) is { } channel:
                if (channel.IsFull && (kind is Unreliable or Single or Merged || (kind == Reliable && channel.IsNext(LaneOf(data), NumberOf(data, 0)))))
                {
                    length = 0;
                    return;
                }

                if (TakeMark(channel, data, ref length))
                    Time(kind, endPoint, channel, data);
                else if (kind != Farewell || IsServer || channel.Mark.IsProven)
                    length = 0;

                // Others may be left over from an earlier connection.
                channel.IsDoubted |= length == 0 && kind == Reliable;
                break;
        }
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        var kind = data[offset] & Kinds;
        if (kind is Knock or Welcome or Loose || find(endPoint) is not { } channel)
            return;

        if (kind == Ping)
            channel.Pace.Sent(NumberOf(data, offset));

        length += PacketMark.Size;
        channel.Mark.Put(data.AsSpan(offset, length));
    }

    private static bool TakeMark(SecureChannel? channel, byte[] data, ref int length)
    {
        if (channel?.Mark.IsOn(data.AsSpan(0, length)) != true)
            return false;

        length -= PacketMark.Size;
        return true;
    }

    private static void Time(int kind, IPEndPoint endPoint, SecureChannel channel, byte[] data)
    {
        if (kind == Pong && endPoint is NetPeer peer)
            channel.Pace.Answered(peer, NumberOf(data, 0));
    }

    private static bool IsSilent(IPEndPoint endPoint) => endPoint is NetPeer { TimeSinceLastPacket: > LongestSilence };

    private static ushort NumberOf(byte[] data, int offset) => BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(offset + 1));

    private static byte LaneOf(byte[] data) => (byte)(data[LaneAt] / KindsOfLane);

    private SecureChannel? FindMoved(byte[] data, int length) =>
        length >= NumberAt + sizeof(int) && findMoved!(BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(NumberAt))) is { } place ? find(place) : null;
}
