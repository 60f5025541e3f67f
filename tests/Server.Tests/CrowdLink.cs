using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Layers;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>A client of the server that has no threads of its own, so a thousand fit beside it.</summary>
internal class CrowdLink : INetEventListener
{
    private readonly NetManager manager;
    private readonly DeafGate gate;
    private readonly IPEndPoint server;
    private readonly RealtimeToken token;
    private readonly OnlineService service;
    private readonly string version;
    private readonly byte[] opened = new byte[4096];
    private SecureChannel? channel;
    private long lastUpdate = Stopwatch.GetTimestamp();

    /// <param name="from">Its own address; another one than the others' is also on this machine.</param>
    public CrowdLink(int port, byte[] serverKey, OnlineService service, string user, string from = "127.0.0.1", string version = "crowd")
    {
        (this.service, this.version, User) = (service, version, user);
        token = RealtimeToken.Issue(serverKey, user, DateTimeOffset.UtcNow.AddHours(1).ToUnixTimeSeconds());
        server = new IPEndPoint(IPAddress.Loopback, port);
        gate = new DeafGate(new PacketGate(_ => channel));
        manager = new NetManager(this, gate) { AutoRecycle = true, IPv6Enabled = false, ChannelsCount = SecureChannel.LaneCount, PingInterval = ResendPace.PingInterval, EnableStatistics = true };
        manager.StartInManualMode(IPAddress.Parse(from), IPAddress.IPv6Loopback, 0);
        Knock([]);
    }

    public string User { get; }

    public bool IsLetIn { get; private set; }

    /// <summary>What went wrong; null while nothing did.</summary>
    public string? Fault { get; protected set; }

    public long PacketsSent => manager.Statistics.PacketsSent;

    public long BytesReceived => manager.Statistics.BytesReceived;

    /// <summary>Takes and confirms nothing that it is sent, though it is there.</summary>
    public bool IsDeaf { get => gate.IsDeaf; set => gate.IsDeaf = value; }

    /// <summary>Of long messages he confirms the end all the same.</summary>
    public bool HearsEnds { get => gate.HearsEnds; set => gate.HearsEnds = value; }

    public WireWriter Writer { get; } = new();

    public void Send(WireWriter message, Delivery delivery = Delivery.Ordered) => channel!.Send(message.Written, delivery);

    /// <summary>Hears what came, and sends what is to be sent.</summary>
    public void Step()
    {
        manager.PollEvents();
        var time = Stopwatch.GetTimestamp();
        manager.ManualUpdate((float)Stopwatch.GetElapsedTime(lastUpdate, time).TotalMilliseconds);
        lastUpdate = time;
    }

    /// <summary>Without a word to anyone.</summary>
    public void Kill() => manager.Stop(sendDisconnectMessages: false);

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        var packet = reader.GetRemainingBytesSpan();
        if (!channel!.TryOpen(packet, SecureChannel.DeliveryOf(deliveryMethod, channelNumber), opened, out var message))
        {
            Fault ??= "A message doesn't open.";
        }
        else if (!IsLetIn)
        {
            IsLetIn = true;
            Begin();
        }
        else if (!message.IsEmpty)
        {
            Hear(message);
        }
    }

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        if (!IsLetIn && disconnectInfo.AdditionalData is { AvailableBytes: > 1 } data && data.GetByte() == UdpLink.KnockAgain)
            Knock(data.GetRemainingBytes());
        else
            Fault ??= $"Cut off: {disconnectInfo.Reason}";
    }

    public void OnPeerConnected(NetPeer peer) => channel!.Send([], Delivery.Ordered);

    public void OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    public void OnNetworkError(IPEndPoint endPoint, SocketError socketError) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) { }

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }

    protected virtual void Begin() { }

    protected virtual void Hear(ReadOnlySpan<byte> message) { }

    private void Knock(byte[] pass)
    {
        var hello = new Hello(service, User, token.Expiry, version, "", pass, []).Redraw();
        hello.Write(Writer);
        channel = new SecureChannel(token, hello, isServer: false);
        channel.Peer = manager.Connect(server, Writer.Written);
    }

    private sealed class DeafGate(PacketGate gate) : PacketLayerBase(gate.ExtraPacketSizeForLayer)
    {
        /// <summary>Kinds of the network library's packets that bring messages.</summary>
        private const int Single = 1, Reliable = 2, Merged = 13;

        public bool IsDeaf { get; set; }

        public bool HearsEnds { get; set; }

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
        {
            if (IsDeaf && (data[0] & 0x1f) is Single or Reliable or Merged && !(HearsEnds && IsEnd(data)))
                length = 0;
            else
                gate.ProcessInboundPacket(ref endPoint, ref data, ref length);
        }

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) =>
            gate.ProcessOutBoundPacket(ref endPoint, ref data, ref offset, ref length);

        private static bool IsEnd(byte[] data) => (data[0] & 0x1f) == Reliable && !SecureChannel.GoesOn(data.AsSpan(NetConstants.ChanneledHeaderSize));
    }
}
