using System.Globalization;
using System.Numerics;
using Sixfold.Online.Links;
using Sixfold.Online.Movement;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>
/// One room as its host knows it. Relays everything in the order in which it arrives, so all members see one order,
/// and checks who may do what. Its hub calls it from one thread at a time.
/// </summary>
internal sealed partial class HostedRoom(
    RoomRules rules, WireWriter writer, string name, string lobby, int maxPlayers, HashSet<string> lobbyKeys, Dictionary<string, object?> properties)
{
    /// <summary>An actor's objects have ids from the actor's number times this + 1 upwards.</summary>
    public const int ViewIdsPerActor = 100_000;

    /// <summary>Stands in place of a <see cref="CallTarget"/> when the call is for one player, whose actor number follows.</summary>
    public const byte CallOnePlayer = 3;

    /// <summary>Added to the target of an urgent call.</summary>
    public const byte UrgentCall = 0x80;

    private const int MaxObjects = 200;

    /// <summary>
    /// A member's character and what it has thrown; for a master also the bots. Every object costs all clients in the room time.
    /// </summary>
    private const int MaxObjectsOfMember = 24;
    private const int MaxDescriptionSize = 4096;

    /// <summary>Bytes that the properties of a room or a player may take; a join brings all of them in one message.</summary>
    private const int MaxPropertiesSize = 8192;

    /// <summary>Few, because the room looks at all of them whenever one changes.</summary>
    private const int MaxProperties = 100;
    private const int MaxMethodLength = 200;

    private readonly Dictionary<int, HostedObject> objects = [];
    private readonly MatchCourse? course = rules.Match is { } match ? new MatchCourse(match, properties) : null;

    /// <summary>User ids of all who ever were members.</summary>
    private readonly HashSet<string> seen = [];

    private int lastActorNumber;

    public string Name { get; } = name;

    public string Lobby { get; } = lobby;

    public int MaxPlayers { get; } = maxPlayers;

    public long StartTime { get; } = OnlineClock.Timestamp;

    public bool IsOpen { get; set; }

    public bool IsVisible { get; set; }

    public bool IsFull => Members.Count >= MaxPlayers || lastActorNumber >= int.MaxValue / ViewIdsPerActor - 1;

    /// <summary>In ascending order of actor numbers.</summary>
    public List<RoomMember> Members { get; } = [];

    /// <summary>False for a room that exists only within one client, in offline mode.</summary>
    public bool IsOnline { get; init; }

    /// <summary>What searches can ask for.</summary>
    public Dictionary<string, object?> LobbyProperties { get; } =
        new(properties.Where(property => lobbyKeys.Contains(property.Key)), StringComparer.Ordinal);

    /// <summary>Seconds on the room's clock. It begins at 1, because 0 means "not started" to those who store it.</summary>
    private double Time => 1 + OnlineClock.GetElapsedTime(StartTime).TotalSeconds;

    public static bool Fits(WireWriter scratch, Dictionary<string, object?> properties) =>
        properties.Count <= MaxProperties && scratch.Begin(0).Map(properties).Length <= MaxPropertiesSize;

    public RoomMember Add(HubPeer peer, Dictionary<string, object?> playerProperties)
    {
        var member = new RoomMember(this, peer, ++lastActorNumber, playerProperties) { IsLate = Members.Count > 0 && HasTeam(Master) };
        seen.Add(peer.UserId);
        StampUserId(member, playerProperties);
        writer.Begin((byte)RoomNotice.PlayerEntered);
        WriteMember(member);
        SendToAll(except: member);
        Members.Add(member);
        if (Members.Count == 1)
            masterPost.PassTo(member);

        writer.Begin((byte)RoomNotice.Joined).String(Name).Count(MaxPlayers).Bool(IsOpen).Bool(IsVisible).Double(Time).Count(member.ActorNumber).Count(Master.ActorNumber).Map(properties);
        writer.Count(Members.Count);
        foreach (var present in Members)
            WriteMember(present);

        peer.Send(writer.Written);

        // Send each object by itself: all together may be longer than a message can be.
        foreach (var item in objects.Values)
        {
            WriteObject(item);
            peer.Send(writer.Written);
        }

        return member;
    }

    /// <summary>Closes the match to searches and ends it when its master doesn't.</summary>
    public void KeepTime()
    {
        if (course?.FindOverdue(Time) is not { } change)
            return;

        properties[change.Key] = change.Value;
        TellProperties(new Dictionary<string, object?> { [change.Key] = change.Value }, author: 0);
    }

    public bool HasSeen(string userId) => seen.Contains(userId);

    public bool IsInTeam(string userId, string team) => Members.Exists(member => member.Peer.UserId == userId
        && TeamOf(member)?.ToString(CultureInfo.InvariantCulture) == team);

    /// <summary>Removes the member's objects too, and tells the others who is master in the same message.</summary>
    public void Remove(RoomMember member)
    {
        Members.Remove(member);
        // Nobody has this number again, and a room has few properties.
        properties.Remove(TeamKey(member));
        foreach (var item in objects.Values.Where(item => item.Owner == member).ToArray())
            objects.Remove(item.ViewId);

        if (Members.Count == 0)
            return;

        var heir = member == Master ? FindHeir()! : Master;
        writer.Begin((byte)RoomNotice.PlayerLeft).Count(member.ActorNumber).Count(heir.ActorNumber);
        SendToAll();
        if (heir != Master)
            masterPost.PassTo(heir);
    }

    public void Receive(RoomMember sender, RoomRequest request, ref WireReader reader)
    {
        sender.Hear();
        switch (request)
        {
            case RoomRequest.Move:
                Move(sender, ref reader);
                break;
            case RoomRequest.Call:
                Call(sender, ref reader);
                break;
            case RoomRequest.RaiseEvent:
                RaiseEvent(sender, ref reader);
                break;
            case RoomRequest.SetRoomProperties:
                SetProperties(sender, reader.Map());
                break;
            case RoomRequest.SetPlayerProperties:
                SetPlayerProperties(sender, reader.Map());
                break;
            case RoomRequest.SetRoomFlags:
                SetFlags(sender, reader.Bool(), reader.Bool());
                break;
            case RoomRequest.CreateObject:
                CreateObject(sender, ref reader);
                break;
            case RoomRequest.DestroyObject:
                DestroyObject(sender, reader.Int());
                break;
            case RoomRequest.Stream:
                writer.Begin((byte)RoomNotice.Stream).Count(sender.ActorNumber).Bytes(reader.Rest);
                SendToAll(except: sender, Delivery.Fleeting);
                break;
            case RoomRequest.Time:
                sender.Peer.Send(writer.Begin((byte)RoomNotice.Time).Long(reader.Long()).Double(Time).Written, Delivery.Fleeting);
                break;
            case RoomRequest.AskMaster:
                WriteMaster(Master);
                sender.Peer.Send(writer.Written);
                break;
            case RoomRequest.Loading:
                sender.TellLoading(reader.Bool());
                break;
            default:
                throw new WireException($"Unknown request {request}.");
        }
    }

    private void Call(RoomMember sender, ref WireReader reader)
    {
        var head = reader.Byte();
        var target = head & ~UrgentCall;
        var delivery = (head & UrgentCall) != 0 ? Delivery.Urgent : Delivery.Ordered;
        var actorNumber = target == CallOnePlayer ? reader.Count() : 0;
        var call = reader.Rest;
        var controller = ControllerOf(reader.Int());
        if (reader.Take(reader.Count()).Length > MaxMethodLength)
            throw new WireException("No method has such a name.");

        reader.SkipValues();
        reader.ExpectEnd();
        if (controller != sender && !sender.Peer.IsAnswering)
            controller?.Peer.OweAnswer();

        var isForMaster = target == (int)CallTarget.Master;
        writer.Begin((byte)(isForMaster ? RoomNotice.MasterCall : RoomNotice.Call)).Count(sender.ActorNumber).Float((float)Time).Bytes(call);
        if (isForMaster)
            masterPost.Send(writer.Written, delivery);
        else if (target != CallOnePlayer)
            SendToAll(except: sender, delivery);
        else
            Members.Find(member => member.ActorNumber == actorNumber)?.Peer.Send(writer.Written, delivery);

        // The sender has run it already. This tells where among the others' calls it comes for everybody else.
        if (head == (int)CallTarget.All)
            sender.Peer.SendOpenly(writer.Begin((byte)RoomNotice.CallPassed).Written, delivery);
    }

    private void RaiseEvent(RoomMember sender, ref WireReader reader)
    {
        var body = reader.Rest;
        var code = reader.Byte();
        reader.SkipValue();
        reader.ExpectEnd();
        if (rules.MasterEvents.Contains(code) && sender != Master)
            return;

        writer.Begin((byte)RoomNotice.Event).Count(sender.ActorNumber).Bytes(body);
        SendToAll(except: sender);
    }

    private void SetProperties(RoomMember sender, Dictionary<string, object?> changes)
    {
        course?.SetClock(changes, Time);
        if (sender != Master || !changes.All(change => MayChange(change.Key, change.Value)) || !Merge(properties, changes))
        {
            foreach (var key in changes.Keys)
                changes[key] = properties.GetValueOrDefault(key);

            sender.Peer.Send(writer.Begin((byte)RoomNotice.RoomPropertiesRefused).Map(changes).Written);
            return;
        }

        TellProperties(changes, sender.ActorNumber);
    }

    private bool MayChange(string key, object? value) =>
        course?.Allows(key, value, Time) != false || (value is null or int && Members.Exists(member => TeamKey(member) == key));

    /// <param name="author">Actor number; 0 for the server.</param>
    private void TellProperties(Dictionary<string, object?> changes, int author)
    {
        Merge(LobbyProperties, changes.Where(change => lobbyKeys.Contains(change.Key)).ToDictionary());
        writer.Begin((byte)RoomNotice.RoomProperties).Count(author).Map(changes);
        SendToAll();
    }

    private void SetPlayerProperties(RoomMember sender, Dictionary<string, object?> changes)
    {
        StampUserId(sender, changes);
        if (!Merge(sender.Properties, changes))
            throw new WireException("Nobody has so many properties.");

        writer.Begin((byte)RoomNotice.PlayerProperties).Count(sender.ActorNumber).Map(changes);
        SendToAll();
    }

    private void SetFlags(RoomMember sender, bool isOpen, bool isVisible)
    {
        if (sender != Master || rules.AreRoomsForAll)
            return;

        (IsOpen, IsVisible) = (isOpen, isVisible);
        writer.Begin((byte)RoomNotice.RoomFlags).Bool(IsOpen).Bool(IsVisible);
        SendToAll(except: sender);
    }

    private void CreateObject(RoomMember sender, ref WireReader reader)
    {
        var id = reader.Int();
        var isRoomObject = reader.Bool();
        var description = reader.Rest;
        var template = reader.String();
        var position = reader.Vector();
        var rotation = reader.Rotation();
        reader.SkipValues();
        reader.ExpectEnd();
        if (id / ViewIdsPerActor != sender.ActorNumber || description.Length > MaxDescriptionSize || !IsFinite(position) || !float.IsFinite(rotation.LengthSquared()))
            throw new WireException("No such object can be.");

        var item = new HostedObject(id, isRoomObject ? null : sender, template, description.ToArray());
        if ((sender != Master && !IsMembers(item)) || !MayCreate(sender, item) || !objects.TryAdd(id, item))
        {
            sender.Peer.Send(writer.Begin((byte)RoomNotice.ObjectDestroyed).Int(id).Written);
            return;
        }

        WriteObject(item);
        SendToAll(except: sender);
    }

    private bool IsMembers(HostedObject item) => item.Owner is { } owner && rules.MemberObjects.TryGetValue(item.Template, out var most)
        && objects.Values.Count(other => other.Owner == owner && other.Template == item.Template) < most;

    /// <summary>Offline there are no other clients to protect, and time may run faster than usual.</summary>
    private bool MayCreate(RoomMember sender, HostedObject item) => !IsOnline
        || (objects.Count < MaxObjects && objects.Keys.Count(id => id / ViewIdsPerActor == sender.ActorNumber) < MaxObjectsOfMember && sender.Creations.Take(1)
            && (item.Owner is null || !rules.MemberObjects.TryGetValue(item.Template, out var most) || sender.Belongings.Take(item.Template, 1.0 / most)));

    private void DestroyObject(RoomMember sender, int id)
    {
        if (!Controls(sender, id) || !objects.Remove(id))
            return;

        writer.Begin((byte)RoomNotice.ObjectDestroyed).Int(id);
        SendToAll(except: sender);
    }

    private void Move(RoomMember sender, ref WireReader reader)
    {
        var body = reader.Rest;
        var id = reader.Int();
        reader.Int();
        if (!MovementWire.IsSound(ref reader))
            throw new WireException("Nothing moves like this.");

        reader.ExpectEnd();
        if (!Controls(sender, id))
            return;

        writer.Begin((byte)RoomNotice.Moved).Bytes(body);
        SendToAll(except: sender, Delivery.Fleeting);
    }

    private bool Controls(RoomMember member, int id) => member == ControllerOf(id);

    /// <summary>Null when there is no such object.</summary>
    private RoomMember? ControllerOf(int id) =>
        id <= RoomClient.LastSceneViewId ? Master : objects.TryGetValue(id, out var item) ? item.Owner ?? Master : null;

    private void StampUserId(RoomMember member, Dictionary<string, object?> changes)
    {
        if (rules.UserIdProperty is { } key)
            changes[key] = member.Peer.UserId;
    }

    private bool HasTeam(RoomMember member) => TeamOf(member) is not null;

    private int? TeamOf(RoomMember member) => properties.GetValueOrDefault(TeamKey(member)) as int?;

    private string TeamKey(RoomMember member) => string.Create(CultureInfo.InvariantCulture, $"{rules.TeamProperty}{member.ActorNumber}");

    private void WriteMaster(RoomMember master) => writer.Begin((byte)RoomNotice.Master).Count(master.ActorNumber);

    private void WriteMember(RoomMember member) => writer.Count(member.ActorNumber).String(member.Peer.UserId).Map(member.Properties);

    private void WriteObject(HostedObject item) =>
        writer.Begin((byte)RoomNotice.ObjectCreated).Int(item.ViewId).Count(item.Owner?.ActorNumber ?? 0).Bytes(item.Description);

    private void SendToAll(RoomMember? except = null, Delivery delivery = Delivery.Ordered)
    {
        foreach (var member in Members)
        {
            if (member != except)
                member.Peer.SendOpenly(writer.Written, delivery);
        }
    }

    /// <returns>False, with nothing changed, when the properties would take too much room.</returns>
    private bool Merge(Dictionary<string, object?> target, Dictionary<string, object?> changes)
    {
        var merged = new Dictionary<string, object?>(target);
        Apply(merged);
        if (!Fits(writer, merged))
            return false;

        Apply(target);
        return true;

        void Apply(Dictionary<string, object?> map)
        {
            foreach (var (key, value) in changes)
            {
                if (value is null)
                    map.Remove(key);
                else
                    map[key] = value;
            }
        }
    }

    private static bool IsFinite(Vector3 vector) => float.IsFinite(vector.LengthSquared());
}
