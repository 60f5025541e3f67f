using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using Sixfold.Online;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>
/// Links clients to the hubs over UDP. Lets in who proves that he holds the token of the player he claims to be,
/// and cuts off who sends garbage or too much. Runs on the network's own threads.
/// </summary>
internal sealed class UdpHost : INetEventListener
{
    private const int MaxWaitingMessages = 5000;
    private static readonly TimeSpan ProofTime = TimeSpan.FromSeconds(5);

    private readonly GameServerOptions options;
    private readonly byte[] tokenKey;
    private readonly IReadOnlyDictionary<OnlineService, IHub> hubs;
    private readonly NetManager manager;
    private readonly Dictionary<(OnlineService Service, string UserId), UdpSession> sessions = [];
    private readonly byte[] region;
    private Timer? ticks;

    public UdpHost(GameServerOptions options, byte[] tokenKey, IReadOnlyDictionary<OnlineService, IHub> hubs)
    {
        this.options = options;
        this.tokenKey = tokenKey;
        this.hubs = hubs;
        region = Encoding.UTF8.GetBytes(options.Region);
        manager = new NetManager(this)
        {
            AutoRecycle = true,
            IPv6Enabled = Socket.OSSupportsIPv6,
            DisconnectTimeout = UdpLink.SilenceLimit,
            UpdateTime = UdpLink.SendInterval,
            MaxFragmentsCount = UdpLink.MaxFragments,
            UnconnectedMessagesEnabled = true,
            UnsyncedEvents = true,
        };
    }

    public int Port => manager.LocalPort;

    public bool Start(int port)
    {
        var isListening = options.IsOpenToOthers ? manager.Start(port) : manager.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, port);
        if (isListening)
            ticks = new Timer(_ => Tick(), null, 1000, 1000);

        return isListening;
    }

    /// <summary>Tells everyone, and waits a moment for them to hear it.</summary>
    public async Task Stop()
    {
        ticks?.Dispose();
        manager.DisconnectAll([(byte)DisconnectCause.ServerStopped], 0, 1);
        for (var waited = 0; waited < 300 && manager.ConnectedPeersCount > 0; waited += 10)
            await Task.Delay(10).ConfigureAwait(false);

        manager.Stop(true);
    }

    void INetEventListener.OnConnectionRequest(ConnectionRequest request)
    {
        try
        {
            var hello = Hello.Read(request.Data.GetRemainingBytesSpan());
            var refusal = hello switch
            {
                _ when !hubs.ContainsKey(hello.Service) || (hello.Region.Length > 0 && hello.Region != options.Region) => DisconnectCause.Refused,
                _ when hello.TokenExpiry < DateTimeOffset.UtcNow.ToUnixTimeSeconds() => DisconnectCause.BadCredentials,
                _ when manager.ConnectedPeersCount >= options.MaxPlayers * hubs.Count => DisconnectCause.ServerFull,
                _ => DisconnectCause.None,
            };
            if (refusal != DisconnectCause.None)
            {
                request.Reject([(byte)refusal]);
                return;
            }

            var peer = request.Accept();
            var session = new UdpSession(peer, hello, hubs[hello.Service]);
            peer.Tag = session;
            session.Send(session.Challenge);
        }
        catch (WireException)
        {
            request.RejectForce([(byte)DisconnectCause.Refused]);
        }
    }

    void INetEventListener.OnPeerConnected(NetPeer peer)
    {
    }

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        if (peer.Tag is not UdpSession session)
            return;

        var message = reader.GetRemainingBytesSpan();
        try
        {
            if (session.TakesTooMuch(message.Length))
                Drop(session, DisconnectCause.Banned, "sends too much");
            else if (!session.IsProven)
                Prove(session, message);
            else if (message is [UdpLink.Goodbye])
                Drop(session, DisconnectCause.Requested);
            else if (!message.IsEmpty)
                Receive(session, message);
        }
        catch (WireException exception)
        {
            Drop(session, DisconnectCause.Banned, exception.Message);
        }
        catch (Exception exception)
        {
            Drop(session, DisconnectCause.Banned, exception.ToString());
        }
    }

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        if (peer.Tag is UdpSession session)
            Leave(session, onPurpose: false);
    }

    /// <summary>Clients that know several servers ask all, and take the first to answer.</summary>
    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) =>
        manager.SendUnconnectedMessage(region, remoteEndPoint);

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError socketError)
    {
    }

    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency)
    {
    }

    private static void Receive(UdpSession session, ReadOnlySpan<byte> message)
    {
        // A time-out on the other thread must not fall between this look and what the hub does with it.
        lock (session)
        {
            if (!session.IsGone)
                session.Hub.Receive(session, message);
        }
    }

    private void Prove(UdpSession session, ReadOnlySpan<byte> proof)
    {
        var hello = session.Hello;
        if (!RealtimeToken.Issue(tokenKey, hello.UserId, hello.TokenExpiry).IsProvenBy(proof, hello.Service, session.Challenge))
        {
            Drop(session, DisconnectCause.BadCredentials, "has no valid token");
            return;
        }

        UdpSession? earlier;
        lock (sessions)
        {
            earlier = sessions.GetValueOrDefault((hello.Service, hello.UserId));
            sessions[(hello.Service, hello.UserId)] = session;
        }

        if (earlier is not null)
            Drop(earlier, DisconnectCause.Replaced);

        session.Send(region);
        session.IsProven = true;
        session.Hub.Enter(session);
    }

    private void Drop(UdpSession session, DisconnectCause cause, string? reason = null)
    {
        if (reason is not null && !session.IsGone)
            options.Log($"Cut off {session.Hello.Service} client {session.UserId} at {session.Peer}: {reason}");

        Leave(session, onPurpose: cause is DisconnectCause.Requested or DisconnectCause.Banned);
        session.Peer.Disconnect([(byte)cause]);
    }

    private void Leave(UdpSession session, bool onPurpose)
    {
        lock (session)
        {
            if (session.IsGone)
                return;

            session.IsGone = true;
            if (session.IsProven)
                session.Hub.Leave(session, onPurpose);
        }

        lock (sessions)
        {
            var key = (session.Hello.Service, session.UserId);
            if (sessions.GetValueOrDefault(key) == session)
                sessions.Remove(key);
        }
    }

    private void Tick()
    {
        var peers = new List<NetPeer>();
        manager.GetConnectedPeers(peers);
        foreach (var peer in peers)
        {
            if (peer.Tag is not UdpSession session)
                continue;

            if (!session.IsProven && session.Age > ProofTime)
                Drop(session, DisconnectCause.BadCredentials);
            else if (peer.GetPacketsCountInReliableQueue(0, true) > MaxWaitingMessages)
                Drop(session, DisconnectCause.Lost, "doesn't keep up");
        }

        foreach (var hub in hubs.Values)
            hub.Tick();
    }
}
