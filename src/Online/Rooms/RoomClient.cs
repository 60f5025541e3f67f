using System.Numerics;
using Sixfold.Online.Links;
using Sixfold.Online.Movement;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>
/// One player's connection to the rooms. Everything happens on the thread that calls <see cref="Poll"/>, once a frame;
/// only the network itself, which also keeps the connection alive, works beside it.
/// </summary>
public sealed class RoomClient : IDisposable
{
    public const string DefaultLobby = "myLobby";

    /// <summary>Ids up to this one belong to objects placed in scenes.</summary>
    public const int LastSceneViewId = 999;

    /// <summary>Number of the actor who made an object, also of one that hasn't arrived yet.</summary>
    public static int MakerOf(int viewId) => viewId / HostedRoom.ViewIdsPerActor;

    private readonly CallbackGuard guard = new();
    private readonly RoomLine line;
    private readonly TargetList targets;
    private readonly ViewTable views;
    private readonly RoomInbox inbox;
    private readonly WireWriter writer = new();

    /// <summary>Own properties set between asking for a room and being in it.</summary>
    private readonly Dictionary<string, object?> lateProperties = [];

    /// <summary>Made once, so that a poll each frame allocates nothing.</summary>
    private readonly MessageHandler receive;

    private RoomStay? stay;
    private bool isPolling;

    public RoomClient()
        : this(OnlineService.Rooms)
    {
    }

    internal RoomClient(OnlineService service)
    {
        targets = new TargetList(guard);
        views = new ViewTable(this, guard);
        inbox = new RoomInbox(Deliver);
        line = new RoomLine(service, LocalPlayer, () => inbox.IsRunning = true);
        receive = Receive;
    }

    public ClientState State => line.State;

    /// <summary>From the moment the server has let this client in until the disconnect is asked for or found out. True in offline mode.</summary>
    public bool IsConnected => line.IsConnected;

    /// <summary>A room can be joined or created now.</summary>
    public bool IsReadyToJoin => State == ClientState.ConnectedToMaster;

    public bool IsMasterClient => LocalPlayer.IsMaster;

    /// <summary>
    /// Rooms inside this client, alone, by the same rules and with the same callbacks. Turning it on makes it ready to join at once and
    /// reports the connection in the next <see cref="Poll"/>; a connection to a server is ended first. <see cref="Disconnect"/> turns it off again.
    /// </summary>
    public bool OfflineMode
    {
        get => line.IsOffline;
        set
        {
            if (value && !OfflineMode)
                line.GoOffline();
            else if (!value && OfflineMode)
                Disconnect();
        }
    }

    /// <summary>What the server calls its region; blank while not connected. Never holds ':'.</summary>
    public string Region => IsConnected ? line.Link!.Region : "";

    public Room? CurrentRoom => stay?.Room;

    /// <summary>The same object for the client's whole life. Its properties can be set before joining, and travel with the join.</summary>
    public Player LocalPlayer { get; } = new(0, "", isLocal: true);

    /// <summary>Seconds since the room began, the same on all its clients; above 0 in a room, 0 outside.</summary>
    public double Time => stay?.Clock.Time ?? 0;

    /// <summary>
    /// When the last remote call that ran here passed the server, on the room's clock. All clients read the same, however late or close
    /// together their calls arrive.
    /// </summary>
    public double CallTime => views.CallTime;

    /// <summary>How many calls to all this client has made in its room, without urgent ones.</summary>
    public int CallsMade => stay?.CallsMade ?? 0;

    /// <summary>
    /// How many of <see cref="CallsMade"/> passed the server before the remote call that runs now. The others ran here before it, but run after it
    /// everywhere else.
    /// </summary>
    public int CallsPassed => stay?.CallsPassed ?? 0;

    /// <summary>
    /// False, for the time in which a level loads, holds everything that comes from the room, in order, while this client's own traffic
    /// still leaves and the connection lives on; true delivers it from the next <see cref="Poll"/> on. The end of the connection is reported all the same, and a
    /// new connection lets the queue run.
    /// After joining, objects, remote calls and movement wait until this is first set to true in that room, because only then
    /// a level is there to hold them; properties, players and events come at once.
    /// </summary>
    public bool IsMessageQueueRunning
    {
        get => inbox.IsRunning;
        set
        {
            if (inbox.IsRunning != value)
                stay?.TellLoading(!value);
            inbox.IsRunning = value;
            inbox.HasLevel |= value && stay is not null;
        }
    }

    /// <summary>Makes and takes back the objects of rooms. Without one, <see cref="Create"/> fails.</summary>
    public IRoomObjectPool? Pool { get; set; }

    /// <summary>Receives what a target, object or pool throws inside a callback; the others are still called. Without it, <see cref="Poll"/> throws.</summary>
    public Action<Exception>? CallbackFailed { get => guard.Failed; set => guard.Failed = value; }

    /// <summary>
    /// Asked when the server is lost from within a room. True: this client stays in the room by itself, in offline mode, as if everybody else
    /// had left. Otherwise, as without it, the room ends.
    /// </summary>
    public Func<bool>? StaysAlone { get; set; }

    /// <summary>What other members' <see cref="SendStream"/> brought here.</summary>
    internal StreamHandler? StreamReceived { get; set; }

    public void AddTarget(IRoomTarget target) => targets.Add(target);

    public void RemoveTarget(IRoomTarget target) => targets.Remove(target);

    /// <summary>
    /// Never blocks. Answered by <see cref="IRoomTarget.OnConnectedToMaster"/> or <see cref="IRoomTarget.OnDisconnected"/>.
    /// While a disconnect is under way it waits for it. False, without harm, when already connected or connecting.
    /// </summary>
    public bool Connect(RoomConnection connection) => line.Connect(connection);

    /// <summary>Leaves the room and the server, or offline mode. Reported by the next <see cref="Poll"/>.</summary>
    public void Disconnect() => line.Disconnect();

    /// <summary>Delivers what came in since the last call. Once a frame.</summary>
    public void Poll()
    {
        if (isPolling)
            return;

        isPolling = true;
        try
        {
            stay?.NoticePause();
            ReportConnected();

            // These calls came before anything that the inbox still holds.
            if (inbox is { IsRunning: true, HasLevel: true })
                views.DeliverWaitingCalls();

            inbox.Deliver();
            line.Link?.Poll(receive);
            ReportConnected();
            if (line.HasLostServer && StaysAlone?.Invoke() == true)
                stay!.GoOnAlone(line.GoOnWith(new DesertedRoom(LocalPlayer.ActorNumber)));

            if (line.TakeEnded() is { } cause)
                Finish(cause);
            else
                stay?.Ask();
        }
        finally
        {
            isPolling = false;
        }

        guard.ThrowUnheard();
    }

    /// <summary>Sends at once what was asked for so far, instead of within some milliseconds.</summary>
    public void Flush() => line.Link?.Flush();

    /// <summary>Joins an open, visible room with a free place, the fullest first.</summary>
    /// <param name="filter">
    /// Equality tests on lobby properties: <c>C1 = 0 and C0 in (4, 5) and C3 &lt;&gt; 'text'</c>. Blank finds every room.
    /// </param>
    /// <param name="maxPlayers">Size of the room; 0 finds rooms of any.</param>
    /// <returns>False, without harm, while not ready to join.</returns>
    public bool JoinRandomRoom(string filter = "", int maxPlayers = 0, string lobby = DefaultLobby) =>
        BeginJoin(RoomRequest.JoinRandom) && Send(writer.String(lobby).Count(maxPlayers).String(filter));

    /// <inheritdoc cref="JoinRandomRoom" path="/returns"/>
    public bool JoinRoom(string name) => BeginJoin(RoomRequest.JoinByName) && Send(writer.String(name));

    /// <summary>
    /// Opens a room with this client as its master. After a random join that found none, somebody else may have opened by now what it
    /// looked for: then this client joins that room instead of opening another like it.
    /// </summary>
    /// <inheritdoc cref="JoinRandomRoom" path="/returns"/>
    public bool CreateRoom(RoomOptions options) => BeginJoin(RoomRequest.Create) && Send(JoinMessages.WriteOptions(writer, options));

    internal bool JoinOrCreateRoom(RoomOptions options) => BeginJoin(RoomRequest.JoinOrCreate) && Send(JoinMessages.WriteOptions(writer, options));

    /// <summary>
    /// Changes the named properties of the room; null removes one. They read as written at once. Only the master may; refused writes
    /// return to the server's value.
    /// </summary>
    public bool SetRoomProperties(IReadOnlyDictionary<string, object?> changes) => stay is not null && stay.SetRoomProperties(changes);

    /// <summary>Master only. A closed room can't be joined at all.</summary>
    public bool SetRoomOpen(bool isOpen) => stay is not null && IsMasterClient && stay.SetRoomFlags(isOpen, stay.Room.IsVisible);

    /// <summary>Master only. An invisible room is joined by name only.</summary>
    public bool SetRoomVisible(bool isVisible) => stay is not null && IsMasterClient && stay.SetRoomFlags(stay.Room.IsOpen, isVisible);

    /// <summary>Changes the named properties of the local player, inside a room or before; null removes one.</summary>
    public void SetPlayerProperties(IReadOnlyDictionary<string, object?> changes)
    {
        if (stay is not null)
        {
            stay.SetPlayerProperties(changes);
            return;
        }

        // A value that can't travel must fail here, where it is set, and not at the next join.
        writer.Begin(0).Map(changes);
        LocalPlayer.Store.Write(changes, awaitEcho: false);
        if (State != ClientState.Joining)
            return;

        foreach (var (key, value) in changes)
            lateProperties[key] = value;
    }

    /// <summary>Sends an event to the other members.</summary>
    public bool RaiseEvent(byte code, object? content = null) => stay is not null && stay.RaiseEvent(code, content);

    /// <summary>The view of a living object, or null. 0 is nobody's id.</summary>
    public RoomView? FindView(int id) => views.Find(id);

    /// <summary>
    /// Names an object placed in a scene, under an id from 1 to <see cref="LastSceneViewId"/> that is the same on all clients.
    /// Calls that came for it before are delivered in the next <see cref="Poll"/>.
    /// </summary>
    public RoomView AddSceneView(int id, IRoomObject item) => views.AddSceneView(id, item);

    public void RemoveSceneView(RoomView view) => views.RemoveSceneView(view);

    /// <summary>
    /// Runs a method of the object on other clients. Arguments are int, float, bool, string, null, int[], <c>Dictionary&lt;int, int&gt;</c>,
    /// Vector3, Vector3[] or object[] of these; they arrive as the very same kinds.
    /// </summary>
    /// <returns>False outside a room.</returns>
    public bool Call(RoomView view, string method, CallTarget target, params object?[] arguments) =>
        stay is not null && stay.Call(view, method, target, isUrgent: false, arguments);

    /// <summary>Runs it on one player's client; on this one in the next <see cref="Poll"/>.</summary>
    public bool Call(RoomView view, string method, Player target, params object?[] arguments) =>
        stay is not null && stay.Call(view, method, target, isUrgent: false, arguments);

    /// <summary>
    /// The same for what can't wait, such as a shot: it may overtake everything but other urgent calls, so it has to mean the same whatever
    /// comes first. Urgent calls keep one order among themselves.
    /// </summary>
    /// <inheritdoc cref="Call(RoomView, string, CallTarget, object?[])" path="/returns"/>
    public bool CallUrgently(RoomView view, string method, CallTarget target, params object?[] arguments) =>
        stay is not null && stay.Call(view, method, target, isUrgent: true, arguments);

    /// <inheritdoc cref="CallUrgently(RoomView, string, CallTarget, object?[])"/>
    public bool CallUrgently(RoomView view, string method, Player target, params object?[] arguments) =>
        stay is not null && stay.Call(view, method, target, isUrgent: true, arguments);

    /// <summary>Creates an object of this player on every client, also for those who join later. It disappears when the player leaves.</summary>
    /// <returns>The view, its object active already; null outside a room or when the pool knows no such template.</returns>
    public RoomView? Create(string template, Vector3 position, Quaternion rotation, params object?[] data) =>
        stay?.Create(LocalPlayer, template, position, rotation, data);

    /// <summary>Creates an object that belongs to the room and is controlled by the present master. Only the master can.</summary>
    /// <inheritdoc cref="Create(string, Vector3, Quaternion, object?[])" path="/returns"/>
    public RoomView? CreateRoomObject(string template, Vector3 position, Quaternion rotation, params object?[] data) =>
        IsMasterClient ? stay?.Create(null, template, position, rotation, data) : null;

    /// <summary>Gives the object back to the pool on every client. Only its controller may.</summary>
    public bool Destroy(RoomView view) =>
        stay is not null && view.IsMine && FindView(view.Id) == view && view.Id > LastSceneViewId && stay.Destroy(view);

    /// <summary>Tells the others how an object of this client moves. Call it every frame; about every second one leaves.</summary>
    public void SendMovement(RoomView view, in MovementState state)
    {
        if (view.IsMine)
            stay?.SendMovement(view, state);
    }

    /// <summary>How another client's object moves, a moment late and smoothed. False until something came.</summary>
    public bool TryGetMovement(RoomView view, out MovementState state)
    {
        state = default;
        return stay is not null && stay.Movement.TrySample(view.Id, Time, out state);
    }

    /// <summary>Sends bytes to the others, quickly or not at all.</summary>
    internal void SendStream(ReadOnlySpan<byte> bytes) => stay?.SendStream(bytes);

    /// <summary>Disconnects without a callback, and waits a moment for the server to hear of it.</summary>
    public void Dispose()
    {
        stay?.End();
        stay = null;
        line.Dispose();
    }

    private void ReportConnected()
    {
        if (line.TakeConnected())
            targets.Raise(target => target.OnConnectedToMaster());
    }

    /// <summary>
    /// Reports the end of the connection. During these callbacks the client can't be used; a connect asked for in them begins afterwards.
    /// </summary>
    private void Finish(DisconnectCause cause)
    {
        inbox.Reset();
        lateProperties.Clear();
        if (stay is not null)
        {
            stay.End();
            stay = null;
            targets.Raise(target => target.OnLeftRoom());
        }

        line.End(() => targets.Raise(target => target.OnDisconnected(cause)));
    }

    private void Receive(ReadOnlySpan<byte> message)
    {
        try
        {
            var reader = new WireReader(message);
            switch ((RoomNotice)reader.Byte())
            {
                case RoomNotice.Time:
                    stay?.ReceiveTime(ref reader);
                    break;
                case RoomNotice.Moved:
                    // Skip movement that was held back by a pause: it is out of date, and newer data is on its way.
                    if (inbox is { HasLevel: true, IsUpToDate: true })
                        stay?.ReceiveMovement(ref reader);

                    break;
                case RoomNotice.Stream:
                    if (CurrentRoom?.FindPlayer(reader.Count()) is { } speaker)
                        StreamReceived?.Invoke(speaker, reader.Rest);

                    break;
                default:
                    inbox.Receive(message);
                    break;
            }
        }
        catch (Exception exception)
        {
            guard.Report(exception);
        }
    }

    private void Deliver(ReadOnlySpan<byte> message)
    {
        if (State == ClientState.Disconnecting)
            return;

        try
        {
            if (stay is not null)
                stay.Receive(message);
            else if (State == ClientState.Joining)
                EndJoin(message);
        }
        catch (Exception exception)
        {
            guard.Report(exception);
        }
    }

    private bool BeginJoin(RoomRequest request)
    {
        if (!IsReadyToJoin)
            return false;

        line.State = ClientState.Joining;
        writer.Begin((byte)request).Map(LocalPlayer.Properties);
        return true;
    }

    private void EndJoin(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        if ((RoomNotice)reader.Byte() == RoomNotice.Joined)
        {
            stay = new RoomStay(ref reader, line.Link!, inbox, LocalPlayer, views, targets);
            line.State = ClientState.InRoom;
            if (lateProperties.Count > 0)
                SetPlayerProperties(lateProperties);

            lateProperties.Clear();
            targets.Raise(target => target.OnJoinedRoom());
            return;
        }

        line.State = ClientState.ConnectedToMaster;
        lateProperties.Clear();
        targets.Raise(JoinMessages.ReadFailure(ref reader));
    }

    private bool Send(WireWriter message)
    {
        line.Link!.Send(message.Written);
        return true;
    }
}
