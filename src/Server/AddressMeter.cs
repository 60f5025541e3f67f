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

    /// <returns>False when it is too much; nothing is counted then.</returns>
    public bool Take(IPAddress address, double amount = 1) => homes.Take(HomeOf(address), amount);
}
