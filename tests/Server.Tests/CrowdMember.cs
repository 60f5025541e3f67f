using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using Sixfold.Online.Links;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>
/// A player who counts aloud in his room and listens whether the others leave out a number. He has no threads of his own, so a thousand fit
/// beside the server.
/// </summary>
internal sealed class CrowdMember : INetEventListener
{
    private readonly NetManager manager;
    private readonly IPEndPoint server;
    private readonly RealtimeToken token;
    private readonly string user;
    private readonly string room;
    private readonly double interval;
    private readonly WireWriter writer = new();
    private readonly byte[] opened = new byte[4096];
    private readonly ConcurrentDictionary<int, int> heard = new();
    private SecureChannel? channel;
    private bool isLetIn;
    private double nextWord;
    private long lastUpdate = Stopwatch.GetTimestamp();

    /// <param name="interval">Seconds between his words.</param>
    /// <param name="from">His own address; another one than the others' is also on this machine.</param>
    public CrowdMember(int port, byte[] serverKey, string user, string room, double interval, string from = "127.0.0.1")
    {
        (this.user, this.room, this.interval) = (user, room, interval);
        token = RealtimeToken.Issue(serverKey, user, DateTimeOffset.UtcNow.AddHours(1).ToUnixTimeSeconds());
        server = new IPEndPoint(IPAddress.Loopback, port);
        manager = new NetManager(this, new PacketGate(_ => channel)) { AutoRecycle = true, IPv6Enabled = false, ChannelsCount = SecureChannel.LaneCount, PingInterval = ResendPace.PingInterval };
        manager.StartInManualMode(IPAddress.Parse(from), IPAddress.IPv6Loopback, 0);
        Knock([]);
    }

    /// <summary>0 until he is in the room.</summary>
    public int ActorNumber { get; private set; }

    public int Said { get; private set; }

    /// <summary>What went wrong; null while nothing did.</summary>
    public string? Fault { get; private set; }

    /// <summary>Milliseconds that each word took to him.</summary>
    public List<float> Times { get; } = [];

    public void Step(double now, bool speaks)
    {
        manager.PollEvents();
        if (ActorNumber > 0 && speaks && now >= nextWord)
        {
            nextWord = Math.Max(nextWord, now - interval) + interval;
            channel!.Send(writer.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Value(new[] { ++Said, (int)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 10_000)) }).Written, Delivery.Ordered);
        }

        var time = Stopwatch.GetTimestamp();
        manager.ManualUpdate((float)Stopwatch.GetElapsedTime(lastUpdate, time).TotalMilliseconds);
        lastUpdate = time;
    }

    public bool HasHeardAll(CrowdMember other) => heard.GetValueOrDefault(other.ActorNumber) == other.Said;

    /// <summary>Without a word to anyone.</summary>
    public void Kill() => manager.Stop(sendDisconnectMessages: false);

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        var packet = reader.GetRemainingBytesSpan();
        if (!channel!.TryOpen(packet, SecureChannel.DeliveryOf(deliveryMethod, channelNumber), opened, out var message))
        {
            Fault ??= "A message doesn't open.";
        }
        else if (!isLetIn)
        {
            isLetIn = true;
            channel.Send(writer.Begin((byte)RoomRequest.JoinOrCreate).Count(0).String(room).String("").Count(6).Bool(true).Bool(true).Count(0).Count(0).Written, Delivery.Ordered);
        }
        else if (!message.IsEmpty)
        {
            Hear(message);
        }
    }

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        if (!isLetIn && disconnectInfo.AdditionalData is { AvailableBytes: > 1 } data && data.GetByte() == UdpLink.KnockAgain)
            Knock(data.GetRemainingBytes());
        else
            Fault ??= $"Cut off: {disconnectInfo.Reason}";
    }

    public void OnPeerConnected(NetPeer peer) => channel!.Send([], Delivery.Ordered);

    public void OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    public void OnNetworkError(IPEndPoint endPoint, SocketError socketError) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) { }

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }

    private void Knock(byte[] pass)
    {
        var hello = new Hello(OnlineService.Rooms, user, token.Expiry, "crowd", "", pass, []).Redraw();
        hello.Write(writer);
        channel = new SecureChannel(token, hello, isServer: false);
        channel.Peer = manager.Connect(server, writer.Written);
    }

    private void Hear(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        switch ((RoomNotice)reader.Byte())
        {
            case RoomNotice.Joined:
                _ = (reader.String(), reader.Count(), reader.Bool(), reader.Bool(), reader.Double());
                ActorNumber = reader.Count();
                break;
            case RoomNotice.JoinFailed:
                Fault ??= "The room is full.";
                break;
            case RoomNotice.Event:
                var speaker = reader.Count();
                reader.Byte();
                var (word, time) = reader.Value() is int[] and [var number, var sent] ? (number, sent) : default;
                if (heard.TryGetValue(speaker, out var last) && word != last + 1)
                    Fault ??= $"{word} came after {last}.";
                heard[speaker] = word;
                Times.Add(((int)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 10_000)) - time) / 10f);
                break;
        }
    }
}
