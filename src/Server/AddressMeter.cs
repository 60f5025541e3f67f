using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Sixfold.Online.Links;

namespace Sixfold.Server;

/// <summary>Limits how much of something comes from one address. Safe to call from any thread.</summary>
/// <param name="burst">How much may come at once; a school, a party or a village may share an address.</param>
internal sealed class AddressMeter(double perSecond, double burst)
{
    private readonly FlowMeters<IPAddress> homes = new(perSecond, burst);

    /// <summary>
    /// The part of an address that belongs to one household or school: a whole IPv4 address, or the first half of an IPv6 one.
    /// </summary>
    public static IPAddress HomeOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            return address.MapToIPv4();

        if (address.AddressFamily != AddressFamily.InterNetworkV6)
            return address;

        var bytes = address.GetAddressBytes();
        bytes.AsSpan(8).Clear();
        return new IPAddress(bytes);
    }

    /// <summary>The same for one connection.</summary>
    /// <param name="isShared">
    /// <see cref="GameServerOptions.IsAddressShared"/>: the connection then gets an address of its own, in a network that nobody else has.
    /// </param>
    public static IPAddress HomeOf(IPEndPoint place, bool isShared)
    {
        if (!isShared)
            return HomeOf(place.Address);

        Span<byte> own = stackalloc byte[16];
        own[0] = 0xfd;
        BinaryPrimitives.WriteUInt16BigEndian(own[2..], (ushort)place.Port);
        place.Address.GetAddressBytes().AsSpan(^4..).CopyTo(own[4..]);
        return new IPAddress(own);
    }

    /// <returns>False when it is too much; nothing is counted then.</returns>
    public bool Take(IPAddress address, double amount = 1) => homes.Take(HomeOf(address), amount);
}
