/*
 * Listens on a free loopback port and sorts each connecting peer into a group by the number in its
 * connection request. The group's list hangs on the peer as its tag, so an arriving message finds
 * its receivers without a search and goes to all of them but the sender.
 */
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using Sixfold.Online.Links;

namespace Sixfold.Bench;

/// <summary>The baseline: passes each message on to the sender's group, and does nothing else.</summary>
internal sealed class OnlineBareRelay : INetEventListener, IDisposable
{
    private readonly NetManager manager;
    private readonly List<NetPeer>[] groups;

    public OnlineBareRelay(int groupCount)
    {
        groups = Enumerable.Range(0, groupCount).Select(_ => new List<NetPeer>()).ToArray();
        // With unsynced events the library calls the listener from its own threads, so nobody has
        // to poll. Recycling takes the reader back after the callback, so a message may be read
        // only within it.
        manager = new NetManager(this) { AutoRecycle = true, UnsyncedEvents = true, UpdateTime = UdpLink.SendInterval, IPv6Enabled = Socket.OSSupportsIPv6 };
        manager.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
    }

    public int Port => manager.LocalPort;

    public void Dispose() => manager.Stop();

    public void OnConnectionRequest(ConnectionRequest request)
    {
        // The number that OnlineLoadClient puts into its request; it must be from 0 to one less
        // than the group count.
        var group = groups[request.Data.GetInt()];
        var peer = request.Accept();
        peer.Tag = group;
        group.Add(peer);
    }

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        var message = reader.GetRemainingBytesSpan();
        foreach (var other in (List<NetPeer>)peer.Tag)
        {
            if (other != peer)
                other.Send(message, deliveryMethod);
        }
    }

    public void OnPeerConnected(NetPeer peer) { }

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo) { }

    public void OnNetworkError(IPEndPoint endPoint, SocketError socketError) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) { }

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
}
