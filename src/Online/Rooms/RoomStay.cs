using Sixfold.Online.Movement;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>One stay in a room, from the join to the leaving: turns what the server relays into state and callbacks.</summary>
internal sealed class RoomStay
{
    private readonly Player local;
    private readonly ViewTable views;
    private readonly TargetList targets;

    /// <summary>What came for a level that isn't there yet.</summary>
    private readonly Queue<byte[]> held = new();

    /// <summary>Players who left may still have calls waiting.</summary>
    private readonly Dictionary<int, Player> everyone = [];

    public RoomStay(ref WireReader reader, Player local, ViewTable views, TargetList targets, double roundTrip)
    {
        this.local = local;
        this.views = views;
        this.targets = targets;
        Room = new Room(reader.String(), reader.Count()) { IsOpen = reader.Bool(), IsVisible = reader.Bool() };
        Clock = new RoomClock(reader.Double(), roundTrip);
        local.ActorNumber = reader.Count();
        Room.Store.Receive(reader.Map(), isEcho: false);
        for (var left = reader.Count(); left > 0; left--)
            AddPlayer(ref reader);

        Room.Members[0].IsMaster = true;
    }

    public Room Room { get; }

    public RoomClock Clock { get; }

    public MovementStreams Movement { get; } = new();

    /// <summary>A level is there to hold objects and calls.</summary>
    public bool HasLevel { get; set; }

    /// <summary>Once the level is there: what it missed, before anything newer.</summary>
    public void DeliverHeld(Func<bool> mayGoOn)
    {
        while (HasLevel && held.Count > 0 && mayGoOn())
            Receive(held.Dequeue());
    }

    public void Receive(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        var notice = (RoomNotice)reader.Byte();
        if (!HasLevel && notice is RoomNotice.Call or RoomNotice.ObjectCreated or RoomNotice.ObjectDestroyed)
        {
            held.Enqueue(message.ToArray());
            return;
        }

        switch (notice)
        {
            case RoomNotice.Call when everyone.TryGetValue(reader.Count(), out var sender):
                views.Call(ref reader, sender);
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

    public void RemoveObject(RoomView view)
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
        foreach (var player in Room.Members)
            player.IsMaster = player.ActorNumber == masterNumber;

        views.RemoveOwnedBy(leaver);
        targets.Raise(target => target.OnPlayerLeft(leaver));
        if (wasMaster && Room.Master is { } master)
            targets.Raise(target => target.OnMasterSwitched(master));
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

        // An owner who left while this was held took his objects along.
        var owner = ownerNumber == 0 ? null : Room.FindPlayer(ownerNumber);
        if (ownerNumber != 0 && owner is null)
            return;

        var view = views.Make(id, owner, reader.String(), reader.Vector(), reader.Rotation(), reader.Values());
        view?.Object.Activate();
    }
}
