using System.Buffers.Binary;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Sixfold.Online.Links;

/// <summary>Sees each packet before the network library does and after it: keeps out what anybody could send in another's name, and times the pings.</summary>
/// <param name="findPace">Of the connection to this place; null when there is none.</param>
/// <param name="longestSilence">Milliseconds after which the other side is believed that it doesn't know this one; null: never.</param>
internal sealed class PacketGate(Func<IPEndPoint, ResendPace?> findPace, int? longestSilence) : PacketLayerBase(0)
{
    // Kinds of the network library's packets, in the lower bits of their first byte.
    private const int Kinds = 0x1f;
    private const int Ping = 4;
    private const int Pong = 5;

    /// <summary>
    /// With two bytes it ends a connection, or is answered with itself where there is none: two servers would go on for ever. Longer ones
    /// carry a player to his new address.
    /// </summary>
    private const int UnknownPeer = 15;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        var kind = data[0] & Kinds;
        if (kind == UnknownPeer && length == 2 && !(endPoint is NetPeer silent && silent.TimeSinceLastPacket > longestSilence))
            length = 0;
        else if (kind == Pong && length > 2 && endPoint is NetPeer peer)
            findPace(peer)?.Answered(peer, NumberOf(data, 0));
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if ((data[offset] & Kinds) == Ping && length > 2)
            findPace(endPoint)?.Sent(NumberOf(data, offset));
    }

    private static ushort NumberOf(byte[] data, int offset) => BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(offset + 1));
}
