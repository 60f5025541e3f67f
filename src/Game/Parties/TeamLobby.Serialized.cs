using System.Formats.Nrbf;
using System.Runtime.Serialization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Social;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Parties;

// The party as it travels between its members. All of them must agree on every name here.
public sealed partial class TeamLobby
{
    private const string Library = "Game, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null";
    private const string TextClass = "System.String, mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
    private const string LobbyClass = "Core.Services.TeamLobby";
    private const string MemberClass = "Core.Services.TeamLobby+TeamLobbyMember";
    private const string TeamClass = "Core.Services.LobbyTeamType";
    private const string MapClass = $"System.Collections.Generic.Dictionary`2[[{TextClass}],[{MemberClass}, {Library}]]";
    private const string PairClass = $"System.Collections.Generic.KeyValuePair`2[[{TextClass}],[{MemberClass}, {Library}]]";
    private const string ComparerClass = $"System.Collections.Generic.GenericEqualityComparer`1[[{TextClass}]]";
    private const int LongestText = 64 << 10;
    private const int LargestTeam = 50;

    private TeamLobby(ClassRecord root)
    {
        lobbyId = root.GetString("lobbyId") ?? "";
        lobbySize = root.GetUInt32("lobbySize");
        teamSize = root.GetUInt32("teamSize");
        lobbyOwner = root.GetString("lobbyOwner") ?? "";
        isPrivate = root.GetBoolean("isPrivate");
        mapType = root.GetInt32("mapType");
        isRandomMap = root.GetBoolean("isRandomMap");
        StartGameTime = root.GetSingle("startGameTime");
        waitPlayersInRoom = root.GetBoolean("waitPlayersInRoom");
        // A party may also come without these three.
        talk = root.HasMember("talk") ? root.GetString("talk") ?? "" : lobbyId;
        term = root.HasMember("term") ? root.GetInt32("term") : 0;
        if (root.HasMember("missing"))
            missing.UnionWith((root.GetString("missing") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries));
        var pairs = root.GetClassRecord("lobbyMembers")?.GetArrayRecord("KeyValuePairs") as SZArrayRecord<SerializationRecord>;
        if (pairs is not { Length: <= LargestTeam * DefaultTeamCount })
            throw new SerializationException("It has no list of members.");
        foreach (var pair in pairs.GetArray().Cast<ClassRecord>())
            lobbyMembers.Add(ReadMember(pair));
    }

    /// <summary>The party that somebody sent, or null and a line in the log when it is none.</summary>
    public static TeamLobby? Deserialize(string lobbyData, IPartyService parties, IChatService chatService)
    {
        var bytes = new byte[LongestText];
        if (lobbyData.Length > LongestText || !Convert.TryFromBase64String(lobbyData, bytes, out var length) || Deserialize(bytes[..length]) is not { } lobby)
        {
            Log.Warning("What came as a party's state is none; the party stays as it is.");
            return null;
        }

        foreach (var member in lobby.lobbyMembers)
            member.UserName = chatService.AllowName(member.UserId, member.UserName);
        lobby.parties = parties;
        lobby.chatService = chatService;
        return lobby;
    }

    /// <summary>Null when the bytes are no party.</summary>
    public static TeamLobby? Deserialize(byte[] bytes)
    {
        try
        {
            var root = NrbfDecoder.Decode(new MemoryStream(bytes), out var records);
            if (root is not ClassRecord { TypeName.FullName: LobbyClass } lobbyRecord || !records.Values.All(IsKnown))
                return null;
            var lobby = new TeamLobby(lobbyRecord);
            if (!lobby.IsSound)
                return null;
            lobby.AssignTeams();
            return lobby;
        }
        catch (Exception error) when (error is SerializationException or NotSupportedException or IOException or InvalidOperationException
            or InvalidCastException or KeyNotFoundException or ArgumentException or FormatException)
        {
            return null;
        }
    }

    public string SerializeToBase64() => Convert.ToBase64String(Serialize());

    public byte[] Serialize()
    {
        using var writer = new NrbfWriter(Library);
        var (map, comparer, pairs) = (writer.NewId(), writer.NewId(), writer.NewId());
        var members = lobbyMembers.Select(member => (Id: writer.NewId(), Member: member)).ToList();
        writer
            .Class(
                1, LobbyClass, false, NrbfMember.String("lobbyId"), NrbfMember.UInt("lobbySize"), NrbfMember.UInt("teamSize"), NrbfMember.String("lobbyOwner"),
                NrbfMember.Bool("isPrivate"), NrbfMember.Int("mapType"), NrbfMember.Bool("isRandomMap"), NrbfMember.Float("startGameTime"),
                NrbfMember.Bool("waitPlayersInRoom"), NrbfMember.String("talk"), NrbfMember.Int("term"), NrbfMember.String("missing"),
                NrbfMember.System("lobbyMembers", MapClass))
            .String(lobbyId).UInt(lobbySize).UInt(teamSize).String(lobbyOwner).Bool(isPrivate).Int(mapType).Bool(isRandomMap).Float(StartGameTime)
            .Bool(waitPlayersInRoom).String(talk).Int(term).String(string.Join(' ', missing)).Reference(map);
        writer
            .Class(
                map, MapClass, true, NrbfMember.Int("Version"), NrbfMember.System("Comparer", ComparerClass), NrbfMember.Int("HashSize"),
                NrbfMember.System("KeyValuePairs", PairClass + "[]"))
            .Int(members.Count).Reference(comparer).Int(Math.Max(members.Count, 3)).Reference(pairs);
        writer.Class(comparer, ComparerClass, true);

        // Values and not objects: they have negative ids of their own.
        writer.Array(pairs, members.Count, PairClass);
        var firstPair = 0;
        foreach (var (id, member) in members)
        {
            var pair = -writer.NewId();
            if (firstPair == 0)
                writer.Class(firstPair = pair, PairClass, true, NrbfMember.String("key"), NrbfMember.Own("value", MemberClass));
            else
                writer.ClassLike(pair, firstPair);
            writer.String(member.UserId).Reference(id);
        }

        WriteMembers(writer, members);
        return writer.End();
    }

    private static void WriteMembers(NrbfWriter writer, List<(int Id, TeamLobbyMember Member)> members)
    {
        var firstTeam = 0;
        foreach (var (id, member) in members)
        {
            if (id == members[0].Id)
                writer.Class(
                    id, MemberClass, false, NrbfMember.String("UserId"), NrbfMember.String("UserName"), NrbfMember.Int("AvatarId"), NrbfMember.Int("UserRating"),
                    NrbfMember.Int("Status"), NrbfMember.Own("SelectedTeam", TeamClass), NrbfMember.Own("ForcedTeam", TeamClass));
            else
                writer.ClassLike(id, members[0].Id);
            writer.String(member.UserId).String(member.UserName).Int(member.AvatarId).Int(member.UserRating).Int(member.Status);
            firstTeam = WriteTeam(writer, member.SelectedTeam, firstTeam);
            WriteTeam(writer, member.ForcedTeam, firstTeam);
        }
    }

    private static int WriteTeam(NrbfWriter writer, LobbyTeamType team, int first)
    {
        var id = -writer.NewId();
        if (first == 0)
            writer.Class(first = id, TeamClass, false, NrbfMember.Int("value__"));
        else
            writer.ClassLike(id, first);
        writer.Int((int)team);
        return first;
    }

    private static bool IsKnown(SerializationRecord record) => record.RecordType is SerializationRecordType.BinaryObjectString or SerializationRecordType.BinaryLibrary
        || record.TypeName.FullName is LobbyClass or MemberClass or TeamClass or MapClass or PairClass or PairClass + "[]" or ComparerClass;

    private static TeamLobbyMember ReadMember(ClassRecord pair)
    {
        var record = pair.GetClassRecord("value") ?? throw new SerializationException("A member is missing.");
        var member = new TeamLobbyMember
        {
            UserId = record.GetString("UserId") ?? "",
            UserName = OthersWords.Name(record.GetString("UserName") ?? ""),
            AvatarId = record.GetInt32("AvatarId"),
            UserRating = record.GetInt32("UserRating"),
            Status = record.GetInt32("Status"),
            SelectedTeam = ReadTeam(record, "SelectedTeam"),
            ForcedTeam = ReadTeam(record, "ForcedTeam"),
        };
        return member.UserId == pair.GetString("key") ? member : throw new SerializationException("A member has two ids.");
    }

    private static LobbyTeamType ReadTeam(ClassRecord member, string name)
    {
        var team = (LobbyTeamType)(member.GetClassRecord(name)?.GetInt32("value__") ?? 0);
        return Enum.IsDefined(team) ? team : throw new SerializationException("There is no such team.");
    }

    /// <summary>Another player's message can have the right form and still hold nonsense, so its values are checked.</summary>
    private bool IsSound =>
        IsOwnChannel(lobbyId) && IsOwnChannel(talk) && teamSize is > 0 and <= LargestTeam && lobbySize == DefaultTeamCount * teamSize && MembersCount <= lobbySize
        && Enum.IsDefined((SceneIds.TeamdeathMatchLevels)mapType) && float.IsFinite(StartGameTime)
        && ListAll() is { Count: <= LargestTeam * DefaultTeamCount } all && !all.Any(string.IsNullOrWhiteSpace) && all.Distinct().Count() == all.Count
        && lobbyMembers.Find(lobbyOwner) != null;

    private static bool IsOwnChannel(string name) => name.Length is > 0 and <= ChatClient.MaxChannelName && name != GlobalChatStaticListener.GLOBAL_CHANNEL;
}
