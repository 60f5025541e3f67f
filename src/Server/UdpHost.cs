using System.Buffers;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using Sixfold.Online;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>
/// Links clients to the hubs over UDP. Lets a client in that proves to have the token of its player, and cuts off one that sends garbage or too much.
/// Runs on the network's own threads.
/// </summary>
internal sealed class UdpHost
{
    private const int MaxWaitingMessages = 5000;

    /// <summary>Milliseconds.</summary>
    private const int TickInterval = 200;

    /// <summary>
    /// How many clients may be connected without having proven who they are. Beyond that the oldest are dropped, so that a flood of knocks doesn't
    /// keep out a client that answers at once. All players who come back after a restart fit in.
    /// </summary>
    private const int MaxStrangers = 6000;

    /// <summary>
    /// New connections a second. Each takes about 14 kilobytes for some seconds, so more would cost the server its memory. Even if all players come
    /// at once, they get in within seconds.
    /// </summary>
    private const int KnocksPerSecond = 2000;

    /// <summary>
    /// The last places go only to addresses that hold fewer than this many times the free places, so no address fills the server alone.
    /// </summary>
    private const int MostOfFree = 9;

    /// <summary>Milliseconds for which a client that was cut off stays out, or it would be back at once and go on.</summary>
    private const long ExileTime = 60_000;

    /// <summary>Milliseconds.</summary>
    private const long ReportInterval = 60_000;

    /// <summary>Milliseconds between two looks at this machine's addresses.</summary>
    private const long LookInterval = 1000;

    /// <summary>
    /// Milliseconds for which the server keeps the door of an address that this machine has lost. The address may be back in a moment, and players
    /// who come with it by the first door would be thrown out when it gets its own anew.
    /// </summary>
    private const long ReturnTime = 10 * 60_000;

    /// <summary>Long enough for a client that loads a scene meanwhile.</summary>
    private static readonly TimeSpan ProofTime = TimeSpan.FromSeconds(15);

    private readonly GameServerOptions options;
    private readonly byte[] tokenKey;
    private readonly IReadOnlyDictionary<OnlineService, IHub> hubs;

    /// <summary>The first listens everywhere, the others as <see cref="FollowAddresses"/> says. Once the server runs, only its ticks change them.</summary>
    private readonly List<Door> doors = [];
    private readonly Dictionary<(OnlineService Service, string UserId), UdpSession> sessions = [];

    /// <summary>Until when each client that was cut off stays out.</summary>
    private readonly ConcurrentDictionary<(OnlineService Service, string UserId), long> exiles = new();

    /// <summary>
    /// How often a player may enter, since everybody in the player's room is told of it. A client that comes too early tries again.
    /// </summary>
    private readonly FlowMeters<(OnlineService Service, string UserId)> entries = new(perSecond: 1, burst: 10);

    /// <summary>Clients that haven't proven who they are, the oldest first. Some have done so since.</summary>
    private readonly Queue<UdpSession> strangers = new();
    private readonly byte[] region;
    private int refusedStrangers;
    private long nextReport = Environment.TickCount64 + ReportInterval;
    private long nextLook;
    private readonly AddressPass passes = new();
    private readonly AddressMeter visits = new(perSecond: 100, burst: 2000);
    private FlowMeter knocks = new(KnocksPerSecond, burstSeconds: 3);
    private readonly AddressShare shares;
    private readonly Lock ticking = new();

    /// <summary>
    /// Whatever is done for a client or a hub outside <see cref="Open"/> runs in it: a fault is written down there and harms nobody else. It
    /// would end the whole program from a timer, and from the network's threads nobody would hear of it.
    /// </summary>
    private readonly CallbackGuard guard;
    private Timer? ticks;

    public UdpHost(GameServerOptions options, byte[] tokenKey, IReadOnlyDictionary<OnlineService, IHub> hubs)
    {
        this.options = options;
        this.tokenKey = tokenKey;
        this.hubs = hubs;
        guard = new CallbackGuard { Failed = fault => options.Log($"A fault: {fault}") };
        shares = new AddressShare(options.BytesForAddress);
        region = Encoding.UTF8.GetBytes(options.Region);
    }

    public int Port => doors[0].Manager.LocalPort;

    public bool Start(int port)
    {
        // The sockets of an open server share its port, and would share it with other programs, too.
        if (options.IsOpenToOthers && !CanListen(IPAddress.Any, port))
            return false;

        var isListening = options.IsOpenToOthers ? Listen(IPAddress.Any, IPAddress.IPv6Any, port) : Listen(IPAddress.Loopback, IPAddress.IPv6Loopback, port);
        if (!isListening)
            return false;

        FollowAddresses();
        ticks = new Timer(_ => TickAlone(), null, TickInterval, TickInterval);
        return true;
    }

    /// <summary>Tells everyone, and waits a moment for them to hear it.</summary>
    public async Task Stop()
    {
        if (ticks is not null)
            await ticks.DisposeAsync().ConfigureAwait(false);

        foreach (var door in doors)
            door.Manager.DisconnectAll([(byte)DisconnectCause.ServerStopped], 0, 1);

        for (var waited = 0; waited < 300 && doors.Exists(static door => door.Manager.ConnectedPeersCount > 0); waited += 10)
            await Task.Delay(10).ConfigureAwait(false);

        // Each takes a moment to close.
        await Task.WhenAll(doors.Select(static door => Task.Run(() => door.Manager.Stop(true)))).ConfigureAwait(false);
    }

    private static bool CanListen(IPAddress address, int port)
    {
        try
        {
            using var trial = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp) { ExclusiveAddressUse = true };
            trial.Bind(new IPEndPoint(address, port));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>
    /// The system answers from the address that leads to a client best, but he only hears the one that he wrote to. They differ where cable and Wi-Fi
    /// lead into one network, and where IPv6 has another address for each day. So each gets what is written to it, and answers itself.
    /// </summary>
    private void FollowAddresses()
    {
        var now = Environment.TickCount64;
        if (!options.IsOpenToOthers || now < nextLook)
            return;

        nextLook = now + LookInterval;
        foreach (var address in OwnAddresses.FindReachable())
        {
            // The network library wants one of the older kind in any case. This machine has more of its own than anybody uses.
            var (short4, long6) = address.AddressFamily == AddressFamily.InterNetwork ? (address, null) : (new IPAddress([127, 1, 0, 1]), address);
            if (doors.Find(door => door.Address.Equals(address)) is { } known)
                known.LastSeen = now;
            // A new address takes some seconds until it can be used.
            else if (CanListen(address, 0) && CanListen(short4, 0))
                Listen(short4, long6, Port);
        }

        foreach (var door in doors.Skip(1).Where(door => now - door.LastSeen > ReturnTime && door.Manager.ConnectedPeersCount == 0).ToArray())
        {
            doors.Remove(door);
            door.Manager.Stop();
        }
    }

    /// <param name="long6">The same of the newer kind; null for none.</param>
    private bool Listen(IPAddress short4, IPAddress? long6, int port)
    {
        NetManager? manager = null;
        var listener = new EventBasedNetListener();
        listener.ConnectionRequestEvent += Answer;
        listener.NetworkReceiveEvent += Receive;
        listener.DeliveryEvent += Confirm;
        listener.PeerDisconnectedEvent += Leave;
        listener.NetworkReceiveUnconnectedEvent += (asker, question, _) => AnswerProbe(manager!, asker, question);
        manager = UdpLink.MakeManager(listener, new PacketGate(static place => ((place as NetPeer)?.Tag as UdpSession)?.Channel, number => manager!.GetPeerById(number)));
        manager.UnsyncedEvents = manager.UnsyncedDeliveryEvent = true;

        // A laptop that changes its network plays on. That is safe, since only its program has the connection's keys.
        manager.AllowPeerAddressChange = true;
        manager.IPv6Enabled &= long6 is not null;
        manager.ReuseAddress = options.IsOpenToOthers;
        if (!manager.Start(short4, long6, port))
            return false;

        doors.Add(new Door(long6 ?? short4, manager) { LastSeen = Environment.TickCount64 });
        return true;
    }

    private void Answer(ConnectionRequest request)
    {
        // Each address has a thread of its own.
        lock (passes)
            LetIn(request);
    }

    private void LetIn(ConnectionRequest request)
    {
        try
        {
            var hello = Hello.Read(request.Data.GetRemainingBytesSpan());
            var home = AddressMeter.HomeOf(request.RemoteEndPoint, options.IsAddressShared);
            if (!passes.IsGood(request.RemoteEndPoint, hello.Pass))
            {
                request.RejectForce([UdpLink.KnockAgain, .. passes.For(request.RemoteEndPoint)]);
                return;
            }

            var refusal = hello switch
            {
                _ when !hubs.ContainsKey(hello.Service) || (hello.Region.Length > 0 && hello.Region != options.Region) => DisconnectCause.Refused,
                _ when hello.TokenExpiry < DateTimeOffset.UtcNow.ToUnixTimeSeconds() => DisconnectCause.BadCredentials,
                _ when IsFlood(home) => DisconnectCause.ServerFull,
                _ => DisconnectCause.None,
            };
            if (refusal != DisconnectCause.None)
            {
                request.RejectForce([(byte)refusal]);
                return;
            }

            passes.Use(hello.Pass);
            var channel = new SecureChannel(RealtimeToken.Issue(tokenKey, hello.UserId, hello.TokenExpiry), hello, isServer: true);
            var peer = channel.Peer = request.Accept();
            // Where nobody plays, the network's thread rests.
            peer.NetManager.UpdateTime = UdpLink.SendInterval;
            peer.NetManager.TriggerUpdate();
            var session = new UdpSession(peer, home, hello, channel, hubs[hello.Service], shares);
            peer.Tag = session;
            lock (strangers)
                strangers.Enqueue(session);

            ExpelStrangers();
        }
        catch (WireException)
        {
            request.RejectForce([(byte)DisconnectCause.Refused]);
        }
    }

    private void Receive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        if (peer.Tag is not UdpSession session)
            return;

        var packet = reader.GetRemainingBytesSpan();
        var delivery = SecureChannel.DeliveryOf(deliveryMethod, channelNumber);
        if (delivery != Delivery.Fleeting)
            session.Channel.Count(channelNumber);

        lock (session)
        {
            if (!session.Intake.Take(packet, delivery, out var isDue))
                Drop(session, DisconnectCause.Banned, "sends too much");
            else if (isDue)
                Open(session, packet, delivery);

            session.Channel.IsFull = session.Intake.IsFull;
        }
    }

    private static void Confirm(NetPeer peer, object userData)
    {
        ((Receipt)userData).Confirm();
        (peer.Tag as UdpSession)?.Confirm();
    }

    private void Leave(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        if (peer.Tag is UdpSession session)
            Leave(session, onPurpose: false);
    }

    /// <summary>
    /// Answers clients that know several servers, ask all of them and take the first to answer. Only packets of the exact length of such a question
    /// are answered; others may be another server's answer.
    /// </summary>
    private void AnswerProbe(NetManager manager, IPEndPoint asker, NetPacketReader question)
    {
        if (question.AvailableBytes == UdpLink.ProbeSize)
            manager.SendUnconnectedMessage(region, asker);
    }

    /// <summary>
    /// Call it with the session locked: a time-out on another thread must not fall between the look at the session and what the hub does with it.
    /// </summary>
    private void Open(UdpSession session, ReadOnlySpan<byte> packet, Delivery delivery)
    {
        if (session.IsGone)
            return;

        var buffer = ArrayPool<byte>.Shared.Rent(packet.Length);
        try
        {
            if (!session.Channel.TryOpen(packet, delivery, buffer, out var message))
            {
                // A message that may get lost can also arrive too late to be opened; that is no fault.
                if (delivery != Delivery.Fleeting)
                    Drop(session, DisconnectCause.Banned, "closes his messages wrongly");
            }
            else if (!session.IsProven)
            {
                Admit(session);
            }
            else if (message is [UdpLink.Goodbye])
            {
                Drop(session, DisconnectCause.Requested);
            }
            else if (!message.IsEmpty)
            {
                session.Tell(message, delivery);
            }
        }
        catch (Exception exception)
        {
            Drop(session, exception);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    /// <summary>Passes on messages that have waited long enough.</summary>
    private void OpenLate(UdpSession session)
    {
        lock (session)
        {
            try
            {
                if (session.IsGone || !session.TellPostponed())
                    return;
            }
            catch (Exception exception)
            {
                Drop(session, exception);
            }

            while (session.Intake.TryRelease(out var packet, out var delivery))
                Open(session, packet, delivery);
        }
    }

    private void Admit(UdpSession session)
    {
        if (exiles.GetValueOrDefault(session.Key) > Environment.TickCount64)
        {
            Drop(session, DisconnectCause.Refused);
            return;
        }

        if (!HasPlaceFor(session) || !entries.Take(session.Key))
        {
            Drop(session, DisconnectCause.ServerFull);
            return;
        }

        session.Send(region);
        session.IsProven = true;
        session.Hub.Enter(session);
        UdpSession? earlier;
        lock (sessions)
        {
            earlier = sessions.GetValueOrDefault(session.Key);
            sessions[session.Key] = session;
        }

        if (earlier is not null)
            Drop(earlier, DisconnectCause.Replaced);
    }

    private bool IsFlood(IPAddress home)
    {
        lock (strangers)
            return !visits.Take(home) || !knocks.Take(1);
    }

    private bool HasPlaceFor(UdpSession session)
    {
        lock (sessions)
        {
            var free = options.MaxPlayers * hubs.Count - sessions.Count;
            return sessions.Count < MostOfFree * free || sessions.Values.Count(other => other.Home.Equals(session.Home)) < MostOfFree * free;
        }
    }

    /// <summary>Drops them without notice: a real client would have answered by now.</summary>
    private void ExpelStrangers()
    {
        while (true)
        {
            UdpSession? oldest;
            lock (strangers)
            {
                if (!strangers.TryPeek(out oldest) || (strangers.Count <= MaxStrangers && !oldest.IsProven && oldest.Age < ProofTime))
                    return;

                strangers.Dequeue();
            }

            if (!oldest.IsProven)
                oldest.Peer.NetManager.DisconnectPeerForce(oldest.Peer);
        }
    }

    private void ReportStrangers()
    {
        if (Environment.TickCount64 < nextReport)
            return;

        nextReport = Environment.TickCount64 + ReportInterval;
        if (Interlocked.Exchange(ref refusedStrangers, 0) is > 0 and var count)
            options.Log($"{count} connections were refused because they didn't prove who they are.");
    }

    private void Drop(UdpSession session, Exception fault) =>
        Drop(session, DisconnectCause.Banned, fault is WireException ? fault.Message : fault.ToString());

    private void Drop(UdpSession session, DisconnectCause cause, string? reason = null)
    {
        // A client that hasn't proven who it is could write any name into the log, as often as it likes. So these are only counted.
        if (reason is not null && !session.IsProven)
            Interlocked.Increment(ref refusedStrangers);
        else if (reason is not null && !session.IsGone)
            options.Log($"Cut off {session.Hello.Service} client {session.UserId} at {session.Peer}: {reason}");

        if (cause == DisconnectCause.Banned && session.IsProven)
            exiles[session.Key] = Environment.TickCount64 + ExileTime;

        Leave(session, onPurpose: cause is DisconnectCause.Requested or DisconnectCause.Banned);
        session.Peer.Disconnect([(byte)cause]);
    }

    private void Leave(UdpSession session, bool onPurpose)
    {
        lock (session)
        {
            if (session.IsGone)
                return;

            session.IsGone = session.Channel.IsOver = true;
            if (session.IsProven)
                guard.Run(() => session.Hub.Leave(session, onPurpose));
        }

        lock (sessions)
        {
            if (sessions.GetValueOrDefault(session.Key) == session)
                sessions.Remove(session.Key);
        }
    }

    /// <summary>On a busy machine one may last until the next, which would only do the same.</summary>
    private void TickAlone()
    {
        if (!ticking.TryEnter())
            return;

        try
        {
            guard.Run(Tick);
        }
        finally
        {
            ticking.Exit();
        }
    }

    private void Tick()
    {
        guard.Run(FollowAddresses);
        var peers = new List<NetPeer>();
        foreach (var door in doors)
        {
            door.Manager.DisconnectTimeout = UdpLink.SilenceLimit;
            door.Manager.UpdateTime = door.Manager.ConnectedPeersCount > 0 ? UdpLink.SendInterval : TickInterval;
            var own = new List<NetPeer>();
            door.Manager.GetConnectedPeers(own);
            peers.AddRange(own);
        }

        foreach (var session in peers.Select(peer => peer.Tag).OfType<UdpSession>().OrderBy(session => session.PostponedSince))
            guard.Run(() => Tick(session));

        foreach (var exile in exiles.Where(exile => exile.Value < Environment.TickCount64))
            exiles.TryRemove(exile);

        ExpelStrangers();
        ReportStrangers();
        foreach (var hub in hubs.Values)
            guard.Run(() => hub.Tick(guard));
    }

    private void Tick(UdpSession session)
    {
        var peer = session.Peer;
        if (session.Channel is { IsDoubted: true, Mark.IsProven: false })
            Drop(session, DisconnectCause.BadCredentials, "has no valid token");
        else if (session.IsExpelled)
            Drop(session, DisconnectCause.Refused);
        else if (peer.GetPacketsCountInReliableQueue(0, true) + peer.GetPacketsCountInReliableQueue(1, true) > MaxWaitingMessages)
            Drop(session, DisconnectCause.Lost, "doesn't keep up");
        else if (session.CountDeafTime(TickInterval) > 2 * UdpLink.SilenceLimit)
            Drop(session, DisconnectCause.Banned, "confirms nothing");

        OpenLate(session);
    }

    /// <summary>Where this server listens.</summary>
    private sealed record Door(IPAddress Address, NetManager Manager)
    {
        /// <summary>When this machine last had the address, in milliseconds.</summary>
        public long LastSeen { get; set; }
    }
}
