using System.Buffers;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Links;

/// <summary>
/// Links a client to a server over UDP. The network's own threads send, resend and keep the connection alive,
/// however long the caller doesn't poll.
/// </summary>
internal sealed class UdpLink : ILink, INetEventListener
{
    /// <summary>A message of this one byte says goodbye, so the server knows that the client isn't coming back.</summary>
    public const byte Goodbye = 0;

    /// <summary>A server answers the first knock with this byte and a pass, and lets a client in that knocks again with it.</summary>
    public const byte KnockAgain = 255;

    /// <summary>
    /// Bytes of the question that any server answers with its region. The answer is shorter, so the server can't be used to flood somebody else.
    /// </summary>
    public const int ProbeSize = 64;

    /// <summary>The pause between two knocks at a place that doesn't answer; ten knocks are enough.</summary>
    private static readonly TimeSpan KnockPause = TimeSpan.FromSeconds(0.5);

    /// <summary>Milliseconds of silence after which the server may have made another client the master. Several pings fall into this time.</summary>
    private const int DoubtTime = 600;

    /// <summary>Milliseconds between sends; small, because a shot waits this long at worst.</summary>
    public const int SendInterval = 5;

    private static readonly TimeSpan ProbeTime = TimeSpan.FromSeconds(1.5);

    /// <summary>A server that is full for a moment is asked again this often, for so long.</summary>
    private static readonly TimeSpan KnockInterval = TimeSpan.FromSeconds(0.2);
    private static readonly TimeSpan KnockTime = TimeSpan.FromSeconds(5);

    private readonly RealtimeToken? token;
    private readonly NetManager manager;
    private readonly Task<IPEndPoint[]> places;

    /// <summary>Written by the network's own thread, so that each packet's time is known, and opened by the caller's.</summary>
    private readonly ConcurrentQueue<Arrival> arrivals = new();
    private Hello hello;
    private MessageHandler? received;
    private NetPeer? peer;
    private SecureChannel? channel;
    private long probeStart;
    private IPEndPoint? door;
    private long firstKnock;
    private long lastKnock;
    private bool isSilent;

    public UdpLink(IEnumerable<ServerAddress> servers, Credentials credentials, OnlineService service, string appVersion, string region = "")
    {
        token = RealtimeToken.Parse(credentials.Token);
        hello = new Hello(service, credentials.UserId, token?.Expiry ?? 0, appVersion, region, Pass: [], Draw: []);
        manager = MakeManager(this, new PacketGate(_ => channel));
        manager.UnsyncedReceiveEvent = true;

        // Nothing in a talk is sent again, so its pace needs no learning, and the server's own pings keep the line alive.
        if (service == OnlineService.Voice)
            manager.PingInterval *= 4;

        if (token is null)
            End(DisconnectCause.BadCredentials);
        else if (!manager.Start())
            End(DisconnectCause.Unreachable);

        // Looking a name up can take seconds.
        places = Task.Run(() => servers.SelectMany(Resolve).ToArray());
    }

    public LinkState State { get; private set; }

    public DisconnectCause Cause { get; private set; }

    public string Region { get; private set; } = "";

    public int RoundTripTime => channel?.Pace.RoundTripTime ?? 0;

    /// <summary>Milliseconds. Looked up again and again, as it may change on the way.</summary>
    public static int SilenceLimit => (int)OnlineClock.LongestSilence.TotalMilliseconds;

    public double Waited { get; private set; }

    /// <summary>What both ends of a link have in common.</summary>
    public static NetManager MakeManager(INetEventListener listener, PacketGate gate)
    {
        NetDebug.Logger ??= new SilentLogger();
        return new NetManager(listener, gate)
        {
            AutoRecycle = true,
            IPv6Enabled = Socket.OSSupportsIPv6,
            DisconnectTimeout = SilenceLimit,
            ReconnectDelay = (int)OnlineClock.InRealTime(KnockPause).TotalMilliseconds,
            UpdateTime = SendInterval,
            PingInterval = ResendPace.PingInterval,

            // Of the network library: it would hold any number of unfinished ones. See MessageParts.
            MaxFragmentsCount = 1,
            ChannelsCount = SecureChannel.LaneCount,
            UnconnectedMessagesEnabled = true,
        };
    }

    public void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered)
    {
        if (State == LinkState.Open)
            channel?.Send(message, delivery);
    }

    public void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (State == LinkState.Open)
            channel?.SendOpenly(message, delivery);
    }

    public bool TakeSilence()
    {
        var wasSilent = isSilent;
        isSilent = State == LinkState.Open && peer?.TimeSinceLastPacket > DoubtTime;
        return isSilent && !wasSilent;
    }

    public void Flush() => manager.TriggerUpdate();

    public void Poll(MessageHandler received)
    {
        if (State == LinkState.Closed)
            return;

        if (door is null)
            FindServer();
        else if (peer is null && Stopwatch.GetElapsedTime(lastKnock) > KnockInterval)
            Knock(door);

        this.received = received;
        manager.DisconnectTimeout = SilenceLimit;
        manager.PollEvents();
        OpenArrivals();
        this.received = null;
    }

    public Task Close()
    {
        var wasOpen = State == LinkState.Open;
        if (wasOpen)
        {
            Send([Goodbye]);
            Flush();
        }

        if (State != LinkState.Closed)
            End(DisconnectCause.Requested);

        return Task.Run(async () =>
        {
            // The server hangs up once it has read the goodbye, and with it all that was sent before.
            for (var waited = 0; wasOpen && waited < 1000 && peer?.ConnectionState == ConnectionState.Connected; waited += 10)
                await Task.Delay(10).ConfigureAwait(false);

            manager.Stop(true);
        });
    }

    /// <summary>The first message proves that the client has the keys, and the server lets it in.</summary>
    void INetEventListener.OnPeerConnected(NetPeer peer) => channel!.Send([], Delivery.Ordered);

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        // They came before.
        OpenArrivals();
        var data = disconnectInfo.AdditionalData;
        var word = data is { AvailableBytes: > 0 } ? data.GetByte() : (byte)0;
        var told = (DisconnectCause)word;
        if (word is KnockAgain or (byte)DisconnectCause.ServerFull && State == LinkState.Opening && Stopwatch.GetElapsedTime(firstKnock) < KnockTime)
        {
            this.peer = null;
            if (word == KnockAgain)
            {
                hello = hello with { Pass = data!.GetRemainingBytes() };
                Knock(door!);
            }

            return;
        }

        End(disconnectInfo.Reason switch
        {
            _ when told is > DisconnectCause.Requested and <= DisconnectCause.Replaced => told,
            DisconnectReason.ConnectionRejected => DisconnectCause.Refused,
            _ when State == LinkState.Opening => DisconnectCause.Unreachable,
            _ => DisconnectCause.Lost,
        });
    }

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        var packet = reader.GetRemainingBytesSpan();
        var copy = ArrayPool<byte>.Shared.Rent(packet.Length);
        packet.CopyTo(copy);
        arrivals.Enqueue(new Arrival(copy, packet.Length, SecureChannel.DeliveryOf(deliveryMethod, channelNumber), OnlineClock.Timestamp));
    }

    /// <summary>The first server that answers the probe is the nearest; one with two addresses may be reached by either.</summary>
    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType)
    {
        if (door is null && State == LinkState.Opening && places.IsCompletedSuccessfully && places.Result.Contains(remoteEndPoint)
            && (hello.Region.Length == 0 || Encoding.UTF8.GetString(reader.GetRemainingBytesSpan()) == hello.Region))
            Knock(remoteEndPoint);
    }

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError socketError)
    {
    }

    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency)
    {
    }

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    private static IEnumerable<IPEndPoint> Resolve(ServerAddress server)
    {
        try
        {
            return IPAddress.TryParse(server.Host, out var address)
                ? [new IPEndPoint(address, server.Port)]
                : Dns.GetHostAddresses(server.Host).OrderBy(found => found.AddressFamily).Select(found => new IPEndPoint(found, server.Port));
        }
        catch (SocketException)
        {
            return [];
        }
    }

    private void FindServer()
    {
        if (!places.IsCompleted)
            return;

        var found = places.Result;
        if (found.Length == 0)
        {
            End(DisconnectCause.Unreachable);
        }
        else if (found.Length == 1)
        {
            Knock(found[0]);
        }
        else if (probeStart == 0)
        {
            probeStart = Stopwatch.GetTimestamp();
            foreach (var place in found)
                manager.SendUnconnectedMessage(new byte[ProbeSize], place);
        }
        else if (Stopwatch.GetElapsedTime(probeStart) > ProbeTime)
        {
            Knock(found[0]);
        }
    }

    private void Knock(IPEndPoint place)
    {
        var writer = new WireWriter();
        hello = hello.Redraw();
        hello.Write(writer);
        channel = new SecureChannel(token!, hello, isServer: false);
        channel.Peer = peer = manager.Connect(place, writer.Written);
        lastKnock = Stopwatch.GetTimestamp();
        if (door is null)
            (door, firstKnock) = (place, lastKnock);
    }

    private void OpenArrivals()
    {
        // Only what is here now: a busy line is not to hold up the frame.
        for (var left = arrivals.Count; left > 0 && arrivals.TryDequeue(out var arrival); left--)
        {
            var (packet, length, delivery, time) = arrival;
            var buffer = ArrayPool<byte>.Shared.Rent(length);
            Waited = OnlineClock.GetElapsedTime(time).TotalSeconds;
            if (channel!.TryOpen(packet.AsSpan(0, length), delivery, buffer, out var message))
                Receive(message);
            else if (delivery != Delivery.Fleeting && State != LinkState.Closed)
                End(DisconnectCause.Lost);

            ArrayPool<byte>.Shared.Return(buffer);
            ArrayPool<byte>.Shared.Return(packet);
        }
    }

    private void Receive(ReadOnlySpan<byte> message)
    {
        if (State == LinkState.Open)
        {
            if (!message.IsEmpty)
                received?.Invoke(message);
        }
        else if (State == LinkState.Opening)
        {
            Region = Encoding.UTF8.GetString(message);
            State = LinkState.Open;
        }
    }

    private void End(DisconnectCause cause)
    {
        State = LinkState.Closed;
        Cause = cause;
    }
    /// <param name="Packet">Rented, and longer than what it holds.</param>
    /// <param name="Time">Timestamp.</param>
    private readonly record struct Arrival(byte[] Packet, int Length, Delivery Delivery, long Time);
}
