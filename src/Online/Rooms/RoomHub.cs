using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>The rooms of one server, or of one client in offline mode: finds, makes and ends them.</summary>
/// <param name="isOnline">False within one client, in offline mode.</param>
internal sealed class RoomHub(RoomRules rules, bool isOnline) : IHub
{
    private const int MaxPlayersLimit = 16;
    private const int MaxNameLength = 64;

    /// <summary>Bytes of a request that isn't only relayed.</summary>
    private const int MaxRequestSize = 24 * 1024;

    /// <summary>Bytes that a message may grow by on its way through a room: the sender's number and the time are added.</summary>
    private const int RelayGrowth = 16;

    private readonly Lock gate = new();
    private readonly Dictionary<(string Version, string Name), HostedRoom> rooms = [];

    /// <summary>By user id.</summary>
    private readonly Dictionary<string, WrongNames> wrongNames = [];
    private readonly WireWriter writer = new();

    /// <summary>Whether somebody may enter or make the room of this name, and stay there.</summary>
    public Func<HubPeer, string, bool> Admits { get; init; } = static (_, _) => true;

    public void Enter(HubPeer peer)
    {
    }

    public bool Receive(HubPeer peer, ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        var request = (RoomRequest)reader.Byte();
        if (message.Length > LongestOf(request))
            throw new WireException("Nobody asks at such length.");

        lock (gate)
        {
            var member = peer.Seat as RoomMember;
            var listeners = member?.Room.Members.Count ?? MaxPlayersLimit;
            if (!peer.Affords(listeners, (long)listeners * message.Length))
                return false;

            if (request is RoomRequest.JoinRandom or RoomRequest.JoinByName or RoomRequest.Create or RoomRequest.JoinOrCreate)
                Join(peer, request, ref reader);
            else
                member?.Room.Receive(member, request, ref reader);
        }

        return true;
    }

    public void Leave(HubPeer peer, bool onPurpose)
    {
        lock (gate)
        {
            if (peer.Seat is RoomMember member)
                Remove(member);
        }
    }

    public void Tick(CallbackGuard guard)
    {
        lock (gate)
        {
            foreach (var (key, room) in rooms)
            {
                if (guard.Run(() => Tick(room)))
                    continue;

                rooms.Remove(key);
                foreach (var member in room.Members)
                {
                    member.Peer.Seat = null;
                    member.Peer.Expel();
                }
            }

            foreach (var (userId, names) in wrongNames)
            {
                if (names.IsForgotten)
                    wrongNames.Remove(userId);
            }
        }
    }

    /// <summary>
    /// Whether a player may join this voice room. The name of a team's is that of the match's room, an underscore and the team, and only members of
    /// the team may join. Others belong to no match: a party's name has no underscore, so nobody can open a match that it would seem to be of.
    /// </summary>
    public bool MayTalkIn(HubPeer peer, string voiceRoom)
    {
        if (voiceRoom.LastIndexOf('_') is not (>= 0 and var end))
            return true;

        lock (gate)
            return !rooms.TryGetValue((peer.AppVersion, voiceRoom[..end]), out var match) || match.IsInTeam(peer.UserId, voiceRoom[(end + 1)..]);
    }

    /// <summary>What is let in also fits once it is relayed.</summary>
    private static int LongestOf(RoomRequest request) => request switch
    {
        RoomRequest.RaiseEvent or RoomRequest.Call => MessageParts.MaxMessageSize - RelayGrowth,
        RoomRequest.Stream => MessageParts.PartSize - RelayGrowth,
        _ => MaxRequestSize,
    };

    private void Tick(HostedRoom room)
    {
        room.ReplaceIdleMaster();
        room.KeepTime();
        ExpelUnwelcome(room);
    }

    private void Join(HubPeer peer, RoomRequest request, ref WireReader reader)
    {
        var properties = reader.Map();
        if (!HostedRoom.Fits(writer, properties))
            throw new WireException("Nobody has so many properties.");

        var error = JoinError.BadRequest;
        var room = request switch
        {
            _ when peer.Seat is not null => null,
            RoomRequest.JoinRandom => Search(peer, ref reader, out error),
            RoomRequest.JoinByName => FindKnown(peer, reader.String(), out error),
            _ => Create(peer, ref reader, orJoin: request == RoomRequest.JoinOrCreate, out error),
        };
        if (room is null)
        {
            peer.Send(writer.Begin((byte)RoomNotice.JoinFailed).Byte((byte)request).Byte((byte)error).Written);
            return;
        }

        peer.Seat = room.Add(peer, properties);
        ExpelUnwelcome(room);
    }

    private void Remove(RoomMember member)
    {
        member.Peer.Seat = null;
        member.Room.Remove(member);
        if (member.Room.Members.Count == 0)
            rooms.Remove((member.Peer.AppVersion, member.Room.Name));
    }

    /// <summary>Somebody may have come before there was anyone to keep out of hearing, or has lost his right to be there.</summary>
    private void ExpelUnwelcome(HostedRoom room)
    {
        foreach (var member in room.Members.Where(member => !Admits(member.Peer, room.Name)).ToArray())
        {
            Remove(member);
            member.Peer.Expel();
        }
    }

    private HostedRoom? Search(HubPeer peer, ref WireReader reader, out JoinError error)
    {
        var lobby = reader.String();
        var maxPlayers = reader.Count();
        error = JoinError.NoMatch;
        if (!peer.Searches.Take(1))
            return null;

        if (RoomFilter.Parse(reader.String()) is not { } filter)
        {
            error = JoinError.BadRequest;
            return null;
        }

        var search = new RoomSearch(peer.UserId, lobby, maxPlayers, filter);
        var room = FindAny(peer.AppVersion, search);
        peer.FailedSearch = room is null ? search : null;
        return room;
    }

    /// <summary>Chooses the fullest room, so that rooms fill up; among equally full ones the oldest.</summary>
    private HostedRoom? FindAny(string version, RoomSearch search)
    {
        HostedRoom? best = null;
        foreach (var ((roomVersion, _), room) in rooms)
        {
            if (roomVersion == version
                && (best is null || room.Members.Count > best.Members.Count
                    || (room.Members.Count == best.Members.Count && room.StartTime < best.StartTime))
                && search.Finds(room))
                best = room;
        }

        return best;
    }

    private HostedRoom? FindKnown(HubPeer peer, string name, out JoinError error)
    {
        error = JoinError.NoSuchRoom;
        var wrong = wrongNames.GetValueOrDefault(peer.UserId);
        if (name.Length > MaxNameLength || wrong?.MayAsk(name) == false)
            return null;

        error = JoinError.Closed;
        if (!Admits(peer, name))
            return null;

        var room = Find(peer.AppVersion, name, out error);
        if (error == JoinError.NoSuchRoom)
            (wrong ?? (wrongNames[peer.UserId] = new WrongNames())).Add(name);

        return room;
    }

    private HostedRoom? Find(string version, string name, out JoinError error)
    {
        var room = rooms.GetValueOrDefault((version, name));
        error = room switch
        {
            null => JoinError.NoSuchRoom,
            { IsOpen: false } => JoinError.Closed,
            _ => JoinError.Full,
        };
        return room is { IsOpen: true, IsFull: false } ? room : null;
    }

    private HostedRoom? Create(HubPeer peer, ref WireReader reader, bool orJoin, out JoinError error)
    {
        var name = reader.String();
        var lobby = reader.String();
        var maxPlayers = reader.Count();
        var isOpen = reader.Bool();
        var isVisible = reader.Bool();
        var properties = reader.Map();
        var lobbyKeys = new HashSet<string>(StringComparer.Ordinal);
        for (var left = reader.Count(); left > 0; left--)
            lobbyKeys.Add(reader.String());

        reader.ExpectEnd();
        var isHurried = rules.DevelopersVersion is { } ending && peer.AppVersion.EndsWith(ending, StringComparison.Ordinal);
        var rulesHere = isHurried ? rules with { Match = rules.Match?.Hurried } : rules;

        if (rules.AreRoomsForAll)
            (maxPlayers, isOpen) = (MaxPlayersLimit, true);

        error = JoinError.BadRequest;
        if (name.Length > MaxNameLength || name.Contains(':') || maxPlayers is < 1 or > MaxPlayersLimit || !HostedRoom.Fits(writer, properties)
            || (rulesHere.Match is { } match && !new MatchCourse(match, properties).CanBegin))
            return null;

        error = JoinError.Closed;
        if (!Admits(peer, name))
            return null;

        var version = peer.AppVersion;
        var isNamed = !string.IsNullOrWhiteSpace(name);
        if (!isNamed)
            name = Guid.NewGuid().ToString("N");

        if (orJoin && rooms.ContainsKey((version, name)))
            return Find(version, name, out error);

        error = JoinError.NameTaken;
        if (rulesHere.Match?.TokenProperty is { } key && properties.GetValueOrDefault(key) is { } token
            && rooms.Values.Any(other => token.Equals(other.LobbyProperties.GetValueOrDefault(key))))
            return null;

        var room = new HostedRoom(rulesHere, writer, name, lobby, maxPlayers, lobbyKeys, properties)
        {
            IsOpen = isOpen,
            IsVisible = isVisible,
            IsOnline = isOnline,
        };

        // Players who search at the same moment all find nothing. The second one joins the room that the first has just opened, or each would
        // wait alone.
        if (!isNamed && peer.FailedSearch is { } search && search.Finds(room) && FindAny(version, search) is { } meanwhile)
            return meanwhile;

        return rooms.TryAdd((version, name), room) ? room : null;
    }
}
