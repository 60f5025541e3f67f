using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Sixfold.Server;

/// <summary>Where the others in the same network reach this machine.</summary>
internal static class OwnAddresses
{
    /// <summary>As players write them. None while the machine is in no network.</summary>
    public static IReadOnlyList<string> Find() => Choose(ReadAll());

    /// <summary>All that others may write to, also those that no player is told.</summary>
    public static IEnumerable<IPAddress> FindReachable() => ReadAll().Select(static own => own.Address).Where(IsReachable);

    /// <param name="all">Each address of this machine, and whether a router is behind it: there is none behind bridges to containers and virtual machines.</param>
    internal static IReadOnlyList<string> Choose(IReadOnlyCollection<(IPAddress Address, bool LeadsOut)> all)
    {
        var reachable = all.Where(static own => IsReachable(own.Address)).ToList();
        // Without any router the friends are at the same switch, or at this machine's own access point.
        var best = reachable.Exists(static own => own.LeadsOut) ? reachable.FindAll(static own => own.LeadsOut) : reachable;
        var shortOnes = best.FindAll(static own => own.Address.AddressFamily == AddressFamily.InterNetwork);
        return shortOnes.Count > 0 ? shortOnes.ConvertAll(static own => own.Address.ToString()) : best.ConvertAll(static own => $"[{own.Address}]");
    }

    private static List<(IPAddress Address, bool LeadsOut)> ReadAll() =>
    [
        .. from part in NetworkInterface.GetAllNetworkInterfaces()
           where part.OperationalStatus != OperationalStatus.Down
           let ways = part.GetIPProperties()
           let leadsOut = ways.GatewayAddresses.Any(static way => !way.Address.Equals(IPAddress.Any) && !way.Address.Equals(IPAddress.IPv6Any))
           from own in ways.UnicastAddresses
           select (own.Address, leadsOut),
    ];

    private static bool IsReachable(IPAddress address) =>
        !IPAddress.IsLoopback(address) && !address.IsIPv6LinkLocal && address.GetAddressBytes() is not [169, 254, _, _];
}
