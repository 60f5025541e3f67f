using System.Diagnostics;
using System.Numerics;
using Sixfold.Online.Links;
using Sixfold.Online.Movement;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>
/// One stay in a room, from the join to the leaving: tells the others what this client does, and turns what the server relays
/// into state and callbacks.
/// </summary>
internal sealed class RoomStay
{
    /// <summary>Longer than any normal frame, and shorter than the time after which the room replaces its master.</summary>
    private static readonly TimeSpan ShortestPause = TimeSpan.FromSeconds(1.5);

    private readonly Func<int, bool> isOthers;
    private readonly RoomInbox inbox;
    private readonly WireWriter writer = new();
    private readonly Player local;
    private readonly ViewTable views;
    private readonly TargetList targets;
    private ILink link;

    /// <summary>Kept for players who have left too, since calls from them may still be waiting.</summary>
    private readonly Dictionary<int, Player> everyone = [];

    /// <summary>Calls to the master that arrived while it is uncertain whether this client still is the master.</summary>
    private readonly List<byte[]> masterCalls = [];

    /// <summary>
    /// The connection was silent, or this client stood still, for so long that another member may be master by now. That one would also
    /// have got the calls that this client missed.
    /// </summary>
    private bool isMasterInDoubt;

    private long lastPoll = Stopwatch.GetTimestamp();

    /// <param name="inbox">Holds calls of this client to itself until the next dispatch, in one order with what the others send.</param>
    public RoomStay(ref WireReader reader, ILink link, RoomInbox inbox, Player local, ViewTable views, TargetList targets)
    {
        this.link = link;
        isOthers = id => views.Find(id) is { IsMine: false };
        this.inbox = inbox;
        this.local = local;
        this.views = views;
        this.targets = targets;
        Room = new Room(reader.String(), reader.Count()) { IsOpen = reader.Bool(), IsVisible = reader.Bool() };
        Clock = new RoomClock(reader.Double(), link.RoundTripTime / 1000.0);
        local.ActorNumber = reader.Count();
        var masterNumber = reader.Count();
        Room.Store.Receive(reader.Map(), isEcho: false);
        for (var left = reader.Count(); left > 0; left--)
            AddPlayer(ref reader);

        NameMaster(masterNumber);
    }

    public Room Room { get; }

    public RoomClock Clock { get; }

    public MovementStreams Movement { get; } = new();

    /// <inheritdoc cref="RoomClient.CallsMade"/>
    public int CallsMade { get; private set; }

    /// <inheritdoc cref="RoomClient.CallsPassed"/>
    public int CallsPassed { get; private set; }

    public void Receive(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        switch ((RoomNotice)reader.Byte())
        {
            case RoomNotice.Call when everyone.TryGetValue(reader.Count(), out var sender):
                views.Call(ref reader, sender);
                break;
            case RoomNotice.CallPassed:
                CallsPassed++;
                break;
            case RoomNotice.MasterCall:
                ReceiveMasterCall(message);
                break;
            case RoomNotice.Master:
                ChangeMaster(reader.Count());
                break;
            case RoomNotice.ObjectCreated:
                CreateObject(ref reader);
                break;
            case RoomNotice.ObjectDestroyed when views.Find(reader.Int()) is { } view:
                RemoveObject(view);
                break;
            case RoomNotice.Event when everyone.TryGetValue(reader.Count(), out var sender):
                var code = reader.Byte();
                var content = reader.Value();
                targets.Raise(target => target.OnEvent(code, content, sender));
                break;
            case RoomNotice.RoomProperties:
                ChangeProperties(isEcho: reader.Count() == local.ActorNumber, reader.Map());
                break;
            case RoomNotice.RoomPropertiesRefused:
                ChangeProperties(isEcho: true, reader.Map());
                break;
            case RoomNotice.RoomFlags:
                Room.IsOpen = reader.Bool();
                Room.IsVisible = reader.Bool();
                break;
            case RoomNotice.PlayerProperties when Room.FindPlayer(reader.Count()) is { } player:
                var changes = reader.Map();
                player.Store.Receive(changes, isEcho: player.IsLocal);
                targets.Raise(target => target.OnPlayerPropertiesChanged(player, changes));
                break;
            case RoomNotice.PlayerEntered:
                var newcomer = AddPlayer(ref reader);
                targets.Raise(target => target.OnPlayerEntered(newcomer));
                break;
            case RoomNotice.PlayerLeft when Room.FindPlayer(reader.Count()) is { } leaver:
                RemovePlayer(leaver, reader.Count());
                break;
        }
    }

    /// <summary>
    /// Call it once a frame, before anything is delivered: notices when the game has stood still, as while its window was minimised.
    /// </summary>
    public void NoticePause()
    {
        var pause = Stopwatch.GetElapsedTime(lastPoll);
        lastPoll = Stopwatch.GetTimestamp();
        if (pause < ShortestPause)
            return;
        if (link is UdpLink)
            DoubtMaster();
        else
            Clock.Skip(pause.TotalSeconds);
    }

    /// <summary>Call it once a frame: asks the server what this client needs to know.</summary>
    public void Ask()
    {
        if (link.TakeSilence())
            DoubtMaster();

        if (link is UdpLink && Clock.ShouldAsk())
            link.Send(Begin(RoomRequest.Time).Long(OnlineClock.Timestamp).Written, Delivery.Fleeting);
    }

    /// <summary>
    /// Plays on alone after the server is lost. What this client has set last holds, though the server never confirmed it.
    /// </summary>
    /// <param name="link">Takes the server's place.</param>
    public void GoOnAlone(ILink link)
    {
        this.link = link;
        isMasterInDoubt = false;
        Room.Store.ForgetUnconfirmed();
        local.Store.ForgetUnconfirmed();

        // Remove the master first, so that this client becomes master before anything else happens.
        foreach (var other in Room.Members.Where(static player => !player.IsLocal).OrderByDescending(static player => player.IsMaster).ToArray())
            RemovePlayer(other, local.ActorNumber);

        targets.Raise(target => target.OnRoomPropertiesChanged(Room.Properties));
    }

    public void TellLoading(bool isLoading)
    {
        Begin(RoomRequest.Loading).Bool(isLoading);
        Send();
    }

    public void ReceiveTime(ref WireReader answer) => Clock.Answer(answer.Long(), answer.Double(), link.Waited);

    /// <summary>Time that the data has waited here for a slow frame doesn't count as a delay of the connection.</summary>
    public void ReceiveMovement(ref WireReader movement) => Movement.Receive(ref movement, Clock.Time - link.Waited, isOthers);

    public bool SetRoomProperties(IReadOnlyDictionary<string, object?> changes)
    {
        Begin(RoomRequest.SetRoomProperties).Map(changes);
        Room.Store.Write(changes, awaitEcho: true);
        return Send();
    }

    public bool SetRoomFlags(bool isOpen, bool isVisible)
    {
        (Room.IsOpen, Room.IsVisible) = (isOpen, isVisible);
        Begin(RoomRequest.SetRoomFlags).Bool(isOpen).Bool(isVisible);
        return Send();
    }

    public bool SetPlayerProperties(IReadOnlyDictionary<string, object?> changes)
    {
        Begin(RoomRequest.SetPlayerProperties).Map(changes);
        local.Store.Write(changes, awaitEcho: true);
        return Send();
    }

    public bool RaiseEvent(byte code, object? content)
    {
        Begin(RoomRequest.RaiseEvent).Byte(code).Value(content);
        return Send();
    }

    public bool Call(RoomView view, string method, CallTarget target, bool isUrgent, object?[] arguments)
    {
        // With others there, only the server knows for sure who is master.
        if (target == CallTarget.Master && Room.PlayerCount == 1)
            return CallSelf(view, method, arguments);

        Begin(RoomRequest.Call).Byte((byte)((int)target | UrgentMark(isUrgent))).Int(view.Id).String(method).Values(arguments);
        if (target == CallTarget.Master)
            link.Send(writer.Written, DeliveryOf(isUrgent));
        else
            Send(DeliveryOf(isUrgent));

        if (target != CallTarget.All)
            return true;

        if (!isUrgent)
            CallsMade++;

        views.Call(view, method, arguments, local, Clock.Time);
        return true;
    }

    public bool Call(RoomView view, string method, Player target, bool isUrgent, object?[] arguments)
    {
        if (target.IsLocal)
            return CallSelf(view, method, arguments);

        Begin(RoomRequest.Call).Byte((byte)(HostedRoom.CallOnePlayer | UrgentMark(isUrgent)))
            .Count(target.ActorNumber).Int(view.Id).String(method).Values(arguments);
        link.Send(writer.Written, DeliveryOf(isUrgent));
        return true;
    }

    /// <param name="owner">Null for an object of the room.</param>
    public RoomView? Create(Player? owner, string template, Vector3 position, Quaternion rotation, object?[] data)
    {
        if (views.Make(0, owner, template, position, rotation, data) is not { } view)
            return null;

        // Tell the others before the object's hooks run, because those may already call its copies.
        Begin(RoomRequest.CreateObject).Int(view.Id).Bool(owner is null).String(template).Vector(position).Rotation(rotation).Values(data);
        Send();
        view.Object.Activate();
        return view;
    }

    public bool Destroy(RoomView view)
    {
        Begin(RoomRequest.DestroyObject).Int(view.Id);
        Send();
        RemoveObject(view);
        return true;
    }

    public void SendMovement(RoomView view, in MovementState state)
    {
        var interval = view.Owner is null ? MovementStreams.RoomsInterval : MovementStreams.PlayersInterval;
        if (Room.PlayerCount < 2 || !Movement.ShouldSend(view.Id, Clock.Time, interval))
            return;

        MovementStreams.Write(Begin(RoomRequest.Move), view.Id, Clock.Time, state);
        Send(Delivery.Fleeting);
    }

    public void SendStream(ReadOnlySpan<byte> bytes) => link.Send(Begin(RoomRequest.Stream).Bytes(bytes).Written, Delivery.Fleeting);

    private void RemoveObject(RoomView view)
    {
        Movement.Forget(view.Id);
        views.Remove(view);
    }

    public void End()
    {
        foreach (var player in Room.Members)
            player.IsInRoom = player.IsMaster = false;

        local.ActorNumber = 0;
        local.Store.ForgetUnconfirmed();
        views.RemoveMade();
    }

    private WireWriter Begin(RoomRequest request) => writer.Begin((byte)request);

    private static int UrgentMark(bool isUrgent) => isUrgent ? HostedRoom.UrgentCall : 0;

    private static Delivery DeliveryOf(bool isUrgent) => isUrgent ? Delivery.Urgent : Delivery.Ordered;

    /// <summary>Sends a message to all in the room, by way of the server.</summary>
    private bool Send(Delivery delivery = Delivery.Ordered)
    {
        link.SendOpenly(writer.Written, delivery);
        return true;
    }

    private void DoubtMaster()
    {
        isMasterInDoubt = true;
        Begin(RoomRequest.AskMaster);
        Send();
    }

    private void ReceiveMasterCall(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message[1..]);
        if (!local.IsMaster || isMasterInDoubt)
            masterCalls.Add(message.ToArray());
        else if (everyone.TryGetValue(reader.Count(), out var sender))
            views.Call(ref reader, sender);
    }

    private void ChangeMaster(int masterNumber)
    {
        var before = Room.Master;
        NameMaster(masterNumber);
        isMasterInDoubt = false;
        if (Room.Master is { } master && master != before)
            targets.Raise(target => target.OnMasterSwitched(master));

        DeliverMasterCalls();
    }

    private void DeliverMasterCalls()
    {
        if (isMasterInDoubt)
            return;

        var held = masterCalls.ToArray();
        masterCalls.Clear();
        foreach (var call in local.IsMaster ? held : [])
            ReceiveMasterCall(call);
    }

    private void NameMaster(int masterNumber)
    {
        foreach (var player in Room.Members)
            player.IsMaster = player.ActorNumber == masterNumber;
    }

    private bool CallSelf(RoomView view, string method, object?[] arguments)
    {
        inbox.Add(writer.Begin((byte)RoomNotice.Call).Count(local.ActorNumber).Float((float)Clock.Time).Int(view.Id).String(method).Values(arguments).Written.ToArray());
        return true;
    }

    private Player AddPlayer(ref WireReader reader)
    {
        var actorNumber = reader.Count();
        var userId = reader.String();
        var player = actorNumber == local.ActorNumber ? local : new Player(actorNumber, userId, isLocal: false);
        player.Store.Receive(reader.Map(), isEcho: false);
        player.IsInRoom = true;
        Room.Members.Add(player);
        return everyone[actorNumber] = player;
    }

    private void RemovePlayer(Player leaver, int masterNumber)
    {
        var wasMaster = leaver.IsMaster;
        Room.Members.Remove(leaver);
        leaver.IsInRoom = leaver.IsMaster = false;
        NameMaster(masterNumber);
        views.RemoveOwnedBy(leaver);
        targets.Raise(target => target.OnPlayerLeft(leaver));
        if (wasMaster && Room.Master is { } master)
            targets.Raise(target => target.OnMasterSwitched(master));

        DeliverMasterCalls();
    }

    private void ChangeProperties(bool isEcho, Dictionary<string, object?> changes)
    {
        Room.Store.Receive(changes, isEcho);
        targets.Raise(target => target.OnRoomPropertiesChanged(changes));
    }

    private void CreateObject(ref WireReader reader)
    {
        var id = reader.Int();
        var ownerNumber = reader.Count();

        // The owner may have left while this message was held back, and the owner's objects are gone too.
        var owner = ownerNumber == 0 ? null : Room.FindPlayer(ownerNumber);
        if (ownerNumber != 0 && owner is null)
            return;

        var view = views.Make(id, owner, reader.String(), reader.Vector(), reader.Rotation(), reader.Values());
        view?.Object.Activate();
    }
}
