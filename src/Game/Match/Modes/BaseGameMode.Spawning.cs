using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>Brings players and bots onto the map, and lets players leave and come back.</summary>
public abstract partial class BaseGameMode
{
    /// <summary>Seconds into a match in which bots leave places free for players who are still loading.</summary>
    private const float PatienceWithLoaders = 15;

    /// <summary>Global event: the record of a player who has just left the running match. A bot is about to take it over.</summary>
    public static readonly NamedEvent<Action<PlayerGameInfo>> LeaverReport = new("OnLeaverReport");

    /// <summary>Template of the players' character.</summary>
    [Authored] protected string playerPrefab = "Characters/Match/Player";

    /// <summary>Template of a bot.</summary>
    [Authored] protected string botPrefab = "Characters/Match/Bot";

    /// <summary>Actor numbers of the players to whom this client, as master, has given a team.</summary>
    private readonly HashSet<int> answered = [];

    /// <summary>Places are still kept free for players who are loading the match.</summary>
    protected bool WaitsForLoaders => !IsClockRunning || GameTime <= PatienceWithLoaders;

    protected bool HasEmptyTeam => GetTeamMemberCount(0) == 0 || GetTeamMemberCount(1) == 0;

    public override void OnPlayerLeft(Player player)
    {
        var info = GetPlayerGameInfoById(player.ActorNumber);
        if (info is not null && !IsOver)
            NamedEvents.Execute(NamedEvents.Global, LeaverReport, info);
        if (!IsMaster)
            return;
        if (info is not null)
        {
            // A bot plays on with the player's record. The backend id stays in the record, so that the player gets it back after a return.
            info.newId = NextBotId();
            info.photonViewId = 0;
            SyncGameInfo(info);
        }
        FillPlaces();
    }

    /// <summary>Gives a player a team and all records of the match, once.</summary>
    protected virtual void OnPlayerReady(Player player)
    {
        if (!answered.Add(player.ActorNumber))
            return;
        // The last master may have left after making the player's record, before sending the rest.
        var info = GetPlayerGameInfoById(player.ActorNumber);
        if (info is not null)
            SyncGameInfo(info, player);
        info ??= TakeBack(player) ?? (IsOver ? null : Welcome(player));
        if (info is not null)
        {
            foreach (var other in playerGameInfos)
                if (other != info && !player.IsLocal)
                    SyncGameInfo(other, player);
            // Set the team after the records were sent, because a player with a team may become master and needs them. Set it before the
            // player is told, because the server lets the player talk with the team from then on.
            Room?.SetTeam(player, info.team);
        }
        View?.Call(nameof(SendTeamRPC), player, info?.team ?? -1);
    }

    /// <summary>-1 when the match has no room for the player.</summary>
    protected virtual int ChooseTeam(Player player) => GenerateTeam();

    protected virtual PlayerGameInfo MakeRecord(Player player, int team) => MatchRecords.OfPlayer(player, team);

    /// <summary>Makes the local player's character.</summary>
    /// <returns>The player's record. Null when there is none, or no free place to stand; then it is tried again later.</returns>
    protected virtual PlayerGameInfo? SpawnLocalPlayer()
    {
        if (GetOwnerPlayer() is not { } info)
        {
            Log.Error("Player not found for spawn");
            return null;
        }
        if (Spawn(playerPrefab, SpawnGroup(info), info, Network.Create) is not { } view)
            return null;
        view.Owner.Tag = "Player";
        playerSpawnState = PlayerSpawnStates.Spawned;
        return info;
    }

    protected virtual int SpawnGroup(PlayerGameInfo info) => info.team;

    /// <summary>On the master: makes bots for the places that no player takes, and a character for every bot that has none.</summary>
    protected virtual void SpawnBots()
    {
        if (Room is not { } room || IsOver)
            return;
        // Whoever waits for others has somebody to fight meanwhile, who makes room for them.
        var places = Math.Max(room.MaxPlayers - (WaitsForLoaders ? CountAwaited(room) : 0), playerGameInfos.Count + (HasEmptyTeam ? 1 : 0));
        if (playerGameInfos.Count < places)
            RemoveStrangeBots();
        while (playerGameInfos.Count < places)
            playerGameInfos.Add(MatchRecords.OfBot(NextBotId(), NextBot(), ChooseBotTeam(), room, playerGameInfos));
        foreach (var info in playerGameInfos)
            if (info.IsBot && info.GetPhotonView() is null)
                Spawn(botPrefab, info.team, info, Network.CreateRoomObject);
    }

    /// <summary>
    /// Removes bots without a record. If a client was still loading when the last master left, and becomes master itself, it never got the
    /// records of that one's bots. Their characters would stand beside the new ones and take their names.
    /// </summary>
    private void RemoveStrangeBots()
    {
        foreach (var view in World.FindAll<PhotonView>(evenInactive: true))
            if (view.RoomView is { IsMine: true } body && body.Template == botPrefab && GetPlayerGameInfoOf(view) is null)
                Network.Destroy(view.Owner);
    }

    /// <summary>How many places bots leave free while <see cref="WaitsForLoaders"/>.</summary>
    protected virtual int CountAwaited(Room room)
    {
        var count = 0;
        for (var i = 0; i < room.Players.Count; i++)
            count += GetPlayerGameInfoById(room.Players[i].ActorNumber) is null ? 1 : 0;
        return count;
    }

    protected virtual int ChooseBotTeam() => GenerateTeam();

    /// <summary>Draws a bot whose name and face nobody else in the match has, if possible.</summary>
    private MatchLauncherService.SimplePlayer NextBot()
    {
        var bot = match_launch_service.PopBotInfo();
        for (var tries = 0; tries < 10 && playerGameInfos.Exists(info => info.name == bot.name || info.avatarId == bot.avatar); tries++)
            bot = match_launch_service.PopBotInfo();
        return bot;
    }

    private delegate PhotonView? Creation(string template, Vector3 position, Quaternion rotation, params object?[] data);

    /// <summary>Null while no place is free.</summary>
    private PhotonView? Spawn(string template, int group, PlayerGameInfo info, Creation create)
    {
        if (!SpawnPoint.TryGetPlacement(null, group, out var position, out var rotation)
            || create(template, position, rotation, info.id) is not { } view)
            return null;
        info.photonViewId = view.ViewID;
        SyncGameInfo(info);
        return view;
    }

    private int NextBotId() => Math.Min(playerGameInfos.Select(info => info.id).DefaultIfEmpty().Min(), 0) - 1;

    /// <summary>Gives a player who has been in this match before the old record back.</summary>
    private PlayerGameInfo? TakeBack(Player player)
    {
        if (GetPlayerGameInfoByPlayfabId(player.PlayFabId) is not { } info)
            return null;
        DestroyCharacter(info);
        info.photonViewId = 0;
        info.newId = player.ActorNumber;
        MatchRecords.Describe(info, player);
        SyncGameInfo(info);
        return info;
    }

    private PlayerGameInfo? Welcome(Player player)
    {
        var team = ChooseTeam(player);
        if (team < 0)
            return null;
        var info = MakeRecord(player, team);
        playerGameInfos.Add(info);
        SyncGameInfo(info);
        return info;
    }

    [RemoteCall]
    private void SendTeamRPC(int team)
    {
        // The record comes first. A team without one is a false master's, and would be no place in the match.
        if (playerSpawnState != PlayerSpawnStates.SendReady || (team >= 0 && GetOwnerPlayer() is null))
            return;
        playerSpawnState = PlayerSpawnStates.TeamRecived;
        Network.Client.SetPlayerProperties(new Dictionary<string, object?> { [RoomCodes.Team] = team });
        if (!IsOver)
            SpawnLocalPlayer();
        FillPlaces();
        if (team < 0)
            return;
        Dispatch(NotificationType.OnGameStart);
        JoinTalk(team);
        OnTeamReceived();
    }

    /// <summary>The master has given the local player a team.</summary>
    protected virtual void OnTeamReceived() { }

    /// <summary>Runs each second, and when a player leaves.</summary>
    private void FillPlaces()
    {
        if (playerSpawnState == PlayerSpawnStates.TeamRecived && !IsOver && GetOwnerPlayer() is not null)
            SpawnLocalPlayer();
        if (IsMaster && playerSpawnState != PlayerSpawnStates.SendReady)
            SpawnBots();
    }
}
