using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>Two teams, one point for each kill, a fixed time.</summary>
public sealed partial class TeamDeathmatchGameMode : BaseGameMode
{
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IPartyService parties = null!;

    /// <summary>Copies of the party's members as the player came into the match.</summary>
    private List<TeamLobby.TeamLobbyMember> partyAtBegin = [];

    /// <summary>Random searches no longer find the match.</summary>
    public bool WasClosed { get; private set; }

    /// <summary>The party whose members may still come, a moment after its owner. They don't follow into every kind of match.</summary>
    private TeamLobby? AwaitedParty => WaitsForLoaders && Room is { IsOpenMatch: true } ? parties.Current : null;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        partyAtBegin = parties.Current?.GetLobbyMembers() ?? [];
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.GameScreen, ViewCreationOptions.DisplayWithoutAnimation));
    }

    protected override int ChooseTeam(Player player)
    {
        var id = player.PlayFabId;
        foreach (var friend in FindLostFriends(id).Prepend(player.Friend))
            if (GetFriendTeam(friend) is >= 0 and var team)
                return team;
        return parties.Current is { } lobby ? GetLobbyTeam(id, lobby) : GenerateTeam();
    }

    protected override void OnTeamReceived()
    {
        Array.Copy(TeamPoints, pointsSeen, pointsSeen.Length);
        if (GetOwnerPlayer() is { } own)
        {
            own.Before = (own.killCount, own.deathCount);
            BattleStatsWatcher.GoOn(own);
        }
        if (parties.Current is not { } lobby)
            return;
        lobby.StartGame();
        if (lobby.WaitPlayersInRoom)
            StartRoutine(WaitForParty(lobby.LobbyID));
    }

    protected override void CustomUpdate()
    {
        if (!IsMaster || !IsClockRunning || CurrentGameState != GameState.Play)
            return;
        if (GameTimeLeft <= 0)
        {
            pointsAtEnd = [.. TeamPoints];
            GameEnd();
        }
        if (WasClosed || GameTimeLeft > gameSettings.CloseRoomTime)
            return;
        netService.CloseCurrentRoom();
        WasClosed = true;
    }

    protected override void OnGameEnd()
    {
        parties.Current?.TellResult();
        LeagueChange.Enter(playerGameInfos, TeamPoints);
        if (GetOwnerPlayer() is { } own)
        {
            (own.BattleTitle, own.BattleTitleDescription) = BattleStatsWatcher.GetAnyCompleted().GetTitle();
            SyncGameInfo(own);
        }
        // The titles of other players arrive later; until then each gets one that anybody may have. The master chooses the titles of bots.
        foreach (var info in playerGameInfos)
        {
            if (string.IsNullOrEmpty(info.BattleTitle))
                (info.BattleTitle, info.BattleTitleDescription) = BattleStatsWatcher.GetRandom(info, playerGameInfos).GetTitle();
            if (info.IsBot && IsMaster)
                SyncGameInfo(info);
            DestroyCharacter(info);
        }
        var result = new TeamDeathMatchModeResult { TeamPoints = TeamPoints, PlayersInfos = playerGameInfos };
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(MatchInfoScreen.TypeOpen.FinalResult, result)));
    }

    /// <summary>Keeps places for the party's members.</summary>
    protected override int CountAwaited(Room room) => base.CountAwaited(room) + Math.Max(0, (AwaitedParty?.MembersCount ?? 0) - room.PlayerCount);

    /// <summary>Puts bots where they don't take a place that a party member who is still to come has chosen.</summary>
    protected override int ChooseBotTeam()
    {
        if (HasEmptyTeam || AwaitedParty is not { } party)
            return base.ChooseBotTeam();
        var awaited = party.GetLobbyMembers().Where(member => GetPlayerGameInfoByPlayfabId(member.UserId) is null).ToList();
        return CountPlaces(LobbyTeamType.FirstTeam, 0) <= CountPlaces(LobbyTeamType.SecondTeam, 1) ? 0 : 1;

        int CountPlaces(LobbyTeamType chosen, int team) => GetTeamMemberCount(team) + awaited.Count(member => member.CurrentTeam == chosen);
    }

    /// <summary>The user dropped out of the party while loading: the party members whose team the user was to be in.</summary>
    private IEnumerable<string?> FindLostFriends(string? userId) =>
        parties.Current?.GetLobbyMember(userId) is null && partyAtBegin.Find(member => member.UserId == userId) is { } lost
            ? partyAtBegin.Where(friend => friend != lost && friend.CurrentTeam == lost.CurrentTeam).Select(static friend => friend.UserId)
            : [];

    /// <summary>Opens the party's room to strangers once all members are there, or have been waited for long enough.</summary>
    private IEnumerator WaitForParty(string partyId)
    {
        // The owner's copy may take the place of the player's meanwhile.
        while (!WasClosed && parties.Current is { IsPrivate: false, WaitPlayersInRoom: true } waiting && waiting.LobbyID == partyId && Room is { } room)
        {
            var isLate = CurrentGameState == GameState.Play && IsClockRunning && GameTime >= gameSettings.WaitLobbyPlayersTime;
            if (room.PlayerCount >= waiting.MembersCount || isLate)
                break;
            yield return Wait.Seconds(1);
        }
        if (parties.Current is not { IsPrivate: false } party || party.LobbyID != partyId)
            yield break;
        if (!WasClosed && Room is { IsClosed: true } closed)
            closed.IsClosed = false;
        party.WaitPlayersInRoom = false;
    }
}
