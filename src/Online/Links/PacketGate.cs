using System.Buffers.Binary;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Sixfold.Online.Links;

/// <summary>Sees each packet before the network library does and after it: keeps out what anybody could send in another's name, and times the pings.</summary>
/// <param name="findPace">Of the connection to this place; null while there is none that both ends have agreed on.</param>
internal sealed class PacketGate(Func<IPEndPoint, ResendPace?> findPace, bool isServer) : PacketLayerBase(0)
{
    /// <summary>Milliseconds. While a connection gives signs of life, nobody's word ends it.</summary>
    private const int LongestSilence = 1500;

    // Kinds of the network library's packets, in the lower bits of their first byte.
    private const int Kinds = 0x1f;
    private const int Ping = 4;
    private const int Pong = 5;

    /// <summary>Begins a connection, and ends one that is there.</summary>
    private const int Knock = 6;

    /// <summary>
    /// With two bytes it ends a connection, or is answered with itself where there is none: two servers would go on for ever. Longer ones
    /// carry a player to his new address.
    /// </summary>
    private const int UnknownPeer = 15;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        switch (data[0] & Kinds)
        {
            case UnknownPeer when length == 2 && (isServer || !IsSilent(endPoint)):
            case Knock when findPace(endPoint) is not null && !IsSilent(endPoint):
                length = 0;
                break;
            case Pong when length > 2 && endPoint is NetPeer peer:
                findPace(peer)?.Answered(peer, NumberOf(data, 0));
                break;
        }
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if ((data[offset] & Kinds) == Ping && length > 2)
            findPace(endPoint)?.Sent(NumberOf(data, offset));
    }

    private static bool IsSilent(IPEndPoint endPoint) => endPoint is NetPeer { TimeSinceLastPacket: > LongestSilence };

    private static ushort NumberOf(byte[] data, int offset) => BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(offset + 1));
}
