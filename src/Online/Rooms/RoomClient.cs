using System.Numerics;
using Sixfold.Online.Movement;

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

    public ClientState State => ClientState.Disconnected;

    /// <summary>From the moment the server has let this client in until the disconnect is asked for or found out. True in offline mode.</summary>
    public bool IsConnected => State is ClientState.ConnectedToMaster or ClientState.Joining or ClientState.InRoom;

    /// <summary>A room can be joined or created now.</summary>
    public bool IsReadyToJoin => State == ClientState.ConnectedToMaster;

    public bool IsMasterClient => LocalPlayer.IsMaster;

    /// <summary>
    /// Rooms inside this client, alone, by the same rules and with the same callbacks. Turning it on reports the connection
    /// in the next <see cref="Poll"/>; a connection to a server is ended first. <see cref="Disconnect"/> turns it off again.
    /// </summary>
    public bool OfflineMode { get => false; set => throw Missing(); }

    /// <summary>What the server calls its region; blank while not connected. Never holds ':'.</summary>
    public string Region => "";

    public Room? CurrentRoom => null;

    /// <summary>The same object for the client's whole life. His properties can be set before joining and travel with the join.</summary>
    public Player LocalPlayer { get; } = new(0, "", true);

    /// <summary>Seconds since the room began, the same on all its clients; above 0 in a room, 0 outside.</summary>
    public double Time => 0;

    /// <summary>Milliseconds to the server and back.</summary>
    public int RoundTripTime => 0;

    /// <summary>
    /// False holds everything that comes from the room, in order, while this client's own traffic still leaves and the connection
    /// lives on; true delivers it from the next <see cref="Poll"/> on. The end of the connection is reported all the same, and a
    /// new connection lets the queue run.
    /// After joining, objects, remote calls and movement wait until this is first set to true in that room, because only then
    /// a level is there to hold them; properties, players and events come at once.
    /// </summary>
    public bool IsMessageQueueRunning { get => true; set => throw Missing(); }

    /// <summary>Makes and takes back the objects of rooms. Without one, <see cref="Create"/> fails.</summary>
    public IRoomObjectPool? Pool { get; set; }

    /// <summary>Receives what a target, object or pool throws inside a callback; the others are still called. Without it, <see cref="Poll"/> throws.</summary>
    public Action<Exception>? CallbackFailed { get; set; }

    public void AddTarget(IRoomTarget target) => throw Missing();

    public void RemoveTarget(IRoomTarget target) => throw Missing();

    /// <summary>
    /// Never blocks. Answered by <see cref="IRoomTarget.OnConnectedToMaster"/> or <see cref="IRoomTarget.OnDisconnected"/>.
    /// While a disconnect is under way it waits for it. False, without harm, when already connected or connecting.
    /// </summary>
    public bool Connect(RoomConnection connection) => throw Missing();

    /// <summary>Leaves the room and the server, or offline mode. Reported by the next <see cref="Poll"/>.</summary>
    public void Disconnect() => throw Missing();

    /// <summary>Delivers what came in since the last call. Once a frame.</summary>
    public void Poll() => throw Missing();

    /// <summary>Sends at once what was asked for so far, instead of within some milliseconds.</summary>
    public void Flush() => throw Missing();

    /// <summary>Joins an open, visible room with a free place, the fullest first.</summary>
    /// <param name="filter">Equality tests on lobby properties: <c>C1 = 0 and C3 = 'text'</c>. Blank finds every room.</param>
    /// <returns>False, without harm, while not ready to join.</returns>
    public bool JoinRandomRoom(string filter = "", string lobby = DefaultLobby) => throw Missing();

    /// <inheritdoc cref="JoinRandomRoom" path="/returns"/>
    public bool JoinRoom(string name) => throw Missing();

    /// <inheritdoc cref="JoinRandomRoom" path="/returns"/>
    public bool CreateRoom(RoomOptions options) => throw Missing();

    /// <summary>
    /// Changes the named properties of the room; null removes one. They read as written at once. Only the master may, apart from keys
    /// that the server opens to all members; refused writes return to the server's value.
    /// </summary>
    public bool SetRoomProperties(IReadOnlyDictionary<string, object?> changes) => throw Missing();

    /// <summary>Master only. A closed room can't be joined at all.</summary>
    public bool SetRoomOpen(bool isOpen) => throw Missing();

    /// <summary>Master only. An invisible room is joined by name only.</summary>
    public bool SetRoomVisible(bool isVisible) => throw Missing();

    /// <summary>Changes the named properties of the local player, inside a room or before; null removes one.</summary>
    public void SetPlayerProperties(IReadOnlyDictionary<string, object?> changes) => throw Missing();

    /// <summary>Sends an event to the other members.</summary>
    public bool RaiseEvent(byte code, object? content = null) => throw Missing();

    /// <summary>The view of a living object, or null. 0 is nobody's id.</summary>
    public RoomView? FindView(int id) => throw Missing();

    /// <summary>
    /// Names an object placed in a scene, under an id from 1 to <see cref="LastSceneViewId"/> that is the same on all clients.
    /// Calls that came for it before are delivered in the next <see cref="Poll"/>.
    /// </summary>
    public RoomView AddSceneView(int id, IRoomObject item) => throw Missing();

    public void RemoveSceneView(int id) => throw Missing();

    /// <summary>
    /// Runs a method of the object on other clients. Arguments are int, float, bool, string, null, int[], <c>Dictionary&lt;int, int&gt;</c>,
    /// Vector3, Vector3[] or object[] of these; they arrive as the very same kinds.
    /// </summary>
    /// <returns>False outside a room.</returns>
    public bool Call(RoomView view, string method, CallTarget target, params object?[] arguments) => throw Missing();

    /// <summary>Runs it on one player's client; on this one in the next <see cref="Poll"/>.</summary>
    public bool Call(RoomView view, string method, Player target, params object?[] arguments) => throw Missing();

    /// <summary>Creates an object of this player on every client, late joiners included. It goes when he leaves.</summary>
    /// <returns>The view, its object active already; null outside a room or when the pool knows no such template.</returns>
    public RoomView? Create(string template, Vector3 position, Quaternion rotation, params object?[] data) => throw Missing();

    /// <summary>Creates an object that belongs to the room and is controlled by whoever is master. Master only.</summary>
    /// <inheritdoc cref="Create" path="/returns"/>
    public RoomView? CreateRoomObject(string template, Vector3 position, Quaternion rotation, params object?[] data) => throw Missing();

    /// <summary>Gives the object back to the pool on every client. Only its controller may.</summary>
    public bool Destroy(RoomView view) => throw Missing();

    /// <summary>Tells the others how an object of this client moves. Call it every frame; about fifteen a second leave.</summary>
    public void SendMovement(RoomView view, in MovementState state) => throw Missing();

    /// <summary>How another client's object moves, a moment late and smoothed. False until something came.</summary>
    public bool TryGetMovement(RoomView view, out MovementState state) => throw Missing();

    public void Dispose()
    {
    }

    private static NotSupportedException Missing() => new("The room client can't do this yet.");
}
