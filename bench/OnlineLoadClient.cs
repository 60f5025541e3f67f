/*
 * Plays one member of a group for OnlineLoad, whose threads drive it through Step: that polls the
 * network, sends what is due and updates the connection. Without a token it talks to the bare
 * relay and is ready once connected. With one it knocks, perhaps twice, asks for its room at the
 * first answer and is ready at the second. Callbacks run inside Step, on the thread whose list of
 * times OnlineLoad.Deliver fills, but other clients' threads lower the count of unheard messages,
 * hence the interlocked access.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;
using Sixfold.Online.Links;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Bench;

/// <summary>
/// A client without threads of its own, so that hundreds fit beside the server. Against either server it sends the same bytes;
/// each message ends with its sender's number and the time it left.
/// </summary>
internal sealed class OnlineLoadClient : INetEventListener, IDisposable
{
    /// <summary>
    /// Four bytes for the sender's number and eight for the time. They are read from the end, so it
    /// doesn't matter how much a server puts in front.
    /// </summary>
    private const int Tail = 12;

    private readonly OnlineLoad load;
    private readonly int number;
    private readonly NetManager manager;
    private readonly WireWriter writer = new();
    private readonly RealtimeToken? token;
    private readonly string room;
    private readonly IPEndPoint server;
    private readonly string userId;
    private readonly byte[] opened = new byte[4096];
    private NetPeer peer;
    private SecureChannel? channel;
    private bool isLetIn;
    /// <summary>
    /// Counts receipts, not messages: each message adds five, one for each other member of the
    /// group.
    /// </summary>
    private int unheard;
    private long lastUpdate = Stopwatch.GetTimestamp();
    private double nextSend;

    public OnlineLoadClient(OnlineLoad load, int number, int port, int group, RealtimeToken? token, string userId)
    {
        this.load = load;
        this.number = number;
        this.token = token;
        room = $"load{group}";
        // The gate asks for the channel through the field, so it gets the current one after
        // another knock has replaced it.
        manager = new NetManager(this, token is null ? null : new PacketGate(_ => channel)) { AutoRecycle = true, IPv6Enabled = false, ChannelsCount = SecureChannel.LaneCount };
        manager.StartInManualMode(0);
        this.userId = userId;
        server = new IPEndPoint(IPAddress.Loopback, port);
        if (token is null)
        {
            var data = new NetDataWriter();
            data.Put(group);
            peer = manager.Connect(server, data);
        }
        else
        {
            // Knock uses the started manager, the user and the server's address, so it comes after
            // all of them.
            peer = Knock([]);
        }
    }

    public bool IsReady { get; private set; }

    /// <summary>All others have got all that this client has sent.</summary>
    public bool IsHeard => Volatile.Read(ref unheard) == 0;

    /// <summary>One of the others has got one of this client's messages.</summary>
    public void CountHeard() => Interlocked.Decrement(ref unheard);

    /// <param name="perSecond">Messages to send at an even pace; 0 sends whenever few enough are under way.</param>
    public void Step(double now, double perSecond)
    {
        manager.PollEvents();
        if (IsReady && load.IsRunning)
        {
            if (perSecond == 0)
            {
                // The limit is 4 * 5 = 20 receipts. From 0 the loop sends four messages; a single
                // receipt then leaves 19, which lets a fifth go.
                while (Volatile.Read(ref unheard) < OnlineLoad.UnderWay * (OnlineLoad.GroupSize - 1))
                    Send();
            }
            else if (now >= nextSend)
            {
                // Counting from the due time keeps the pace even when a step comes late, but at
                // most 0.1 seconds are made up for. At 15 a second, due at 2 and now at 5, the
                // next is due at 4.9 + 0.067 = 4.967, so one more goes at the next step and then
                // the pace is even again.
                nextSend = Math.Max(nextSend, now - 0.1) + 1 / perSecond;
                Send();
            }
        }

        var time = Stopwatch.GetTimestamp();
        // In manual mode the library learns only from here how much time has passed. Coming last,
        // it also handles what was queued above.
        manager.ManualUpdate((float)Stopwatch.GetElapsedTime(lastUpdate, time).TotalMilliseconds);
        lastUpdate = time;
    }

    public void Dispose() => manager.Stop();

    public void OnPeerConnected(NetPeer peer)
    {
        IsReady = token is null;
        channel?.Send([], Delivery.Ordered);
    }

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        var message = reader.GetRemainingBytesSpan();
        // The order of the cases matters. Opening replaces the message by its content; an empty
        // one is dropped once the client is let in, before its first byte is looked at. Before
        // that, even an empty one counts as the first answer and leads to Join.
        if (channel is not null && !channel.TryOpen(message, SecureChannel.DeliveryOf(deliveryMethod, channelNumber), opened, out message))
            load.Fail("A message doesn't open.");
        else if (token is not null && isLetIn && message.IsEmpty)
            return;
        else if (!IsReady)
            Join();
        else if (token is null || message[0] == (byte)RoomNotice.Event)
            load.Deliver(BinaryPrimitives.ReadInt32LittleEndian(message[^Tail..]), BinaryPrimitives.ReadInt64LittleEndian(message[^8..]));
    }

    public void OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        // Before the first answer, a refusal may carry a code and a pass; reading the code leaves
        // just the pass, which goes into the next knock. Any other cut ends the measurement
        // through Fail.
        if (!isLetIn && disconnectInfo.AdditionalData is { AvailableBytes: > 1 } data && data.GetByte() == UdpLink.KnockAgain)
            this.peer = Knock(data.GetRemainingBytes());
        else
            load.Fail($"A client was cut off: {disconnectInfo.Reason}");
    }

    public void OnNetworkError(IPEndPoint endPoint, SocketError socketError) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) { }

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }

    private NetPeer Knock(byte[] pass)
    {
        var hello = new Hello(OnlineService.Rooms, userId, token!.Expiry, "bench", "", pass, []).Redraw();
        hello.Write(writer);
        // Made from the same hello that was written for the server, and set before connecting, so
        // that the gate doesn't find the channel of an earlier knock.
        channel = new SecureChannel(token, hello, isServer: false);
        return channel.Peer = manager.Connect(server, writer.Written);
    }

    private void Join()
    {
        // Runs twice: the first answer sends the request for the room, and the next one that isn't
        // empty makes the client ready.
        if (isLetIn)
        {
            IsReady = true;
            return;
        }

        isLetIn = true;
        // All six of a group name the same room, and whoever comes first creates it, so they need
        // not wait for each other.
        writer.Begin((byte)RoomRequest.JoinOrCreate).Count(0).String(room).String("").Count(OnlineLoad.GroupSize).Bool(true).Bool(true).Count(0).Count(0);
        channel!.Send(writer.Written, Delivery.Ordered);
    }

    private void Send()
    {
        // Twelve numbers: as long as a hit or a player's record in a match.
        writer.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Byte((byte)WireKind.IntArray).Count(12);
        // Nine numbers, one for the sender and two for the eight bytes of the time make the twelve
        // announced above.
        for (var i = 0; i < 9; i++)
            writer.Int(i);

        writer.Int(number).Long(Stopwatch.GetTimestamp());
        // Counted before it is sent, so that no receipt on another thread can come ahead of it.
        Interlocked.Add(ref unheard, OnlineLoad.GroupSize - 1);
        if (channel is null)
            peer.Send(writer.Written, DeliveryMethod.ReliableOrdered);
        else
            channel.SendOpenly(writer.Written, Delivery.Ordered);
    }
}
