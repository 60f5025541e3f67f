using System.Net;
using System.Net.Sockets;
using Sixfold.Online.Links;

namespace Sixfold.Server;

/// <summary>Limits how often something comes from one address. Safe to call from any thread.</summary>
/// <param name="burst">How much may come at once; a school, a party or a village may share an address.</param>
internal sealed class AddressMeter(double perSecond, int burst)
{
    /// <summary>With more addresses than this, those are forgotten that have been quiet for so long that their limit is whole again.</summary>
    private const int TidyCount = 1000;

    private readonly Dictionary<IPAddress, (FlowMeter Meter, long Last)> meters = [];
    private int nextTidying = TidyCount;

    /// <summary>What one line at home or in a school has: an IPv4 address, or any number of IPv6 ones with the same first half.</summary>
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

    /// <returns>False when it is too much.</returns>
    public bool Take(IPAddress address)
    {
        var home = HomeOf(address);
        lock (meters)
        {
            if (meters.Count >= nextTidying)
                Tidy();

            var meter = meters.TryGetValue(home, out var known) ? known.Meter : new FlowMeter(perSecond, burst / perSecond);
            var isFine = meter.Take(1);
            meters[home] = (meter, Environment.TickCount64);
            return isFine;
        }
    }

    private void Tidy()
    {
        var whole = Environment.TickCount64 - (long)(1000 * burst / perSecond);
        foreach (var (home, (_, last)) in meters)
        {
            if (last < whole)
                meters.Remove(home);
        }

        nextTidying = Math.Max(TidyCount, 2 * meters.Count);
    }
}
