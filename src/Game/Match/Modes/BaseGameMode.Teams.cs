using Sixfold.Game.Core;
using Sixfold.Game.Parties;

namespace Sixfold.Game.Match;

/// <summary>Who plays in which team. The master decides.</summary>
public abstract partial class BaseGameMode
{
    private int _lastTeam;

    /// <summary>
    /// Chooses the smaller team, or each in turn while they are equal. In a full match a bot, or a player who has left, makes room.
    /// </summary>
    /// <returns>-1 when there is no room.</returns>
    public int GenerateTeam()
    {
        var larger = GetSmallestTeam();
        if (larger == 0 && playerGameInfos.Count >= Room?.MaxPlayers)
        {
            if (!RemoveUnActivePlayer(-1))
                return -1;
            larger = GetSmallestTeam();
        }
        return _lastTeam = larger switch { > 0 => 0, < 0 => 1, _ => 1 - _lastTeam };
    }

    /// <summary>Chooses the team that the party has for its member, or the other one when that is full of party members.</summary>
    /// <returns>-1 when there is no room.</returns>
    public int GetLobbyTeam(string? userId, TeamLobby teamLobby)
    {
        if (teamLobby.GetLobbyMember(userId) is not { } member)
            return GenerateTeam();
        var preferred = member.CurrentTeam == LobbyTeamType.FirstTeam ? 0 : 1;
        foreach (var team in (int[])[preferred, 1 - preferred])
            if (GetTeamMemberCount(team) < teamLobby.TeamSize || RemoveUnActivePlayer(team))
                return team;
        return -1;
    }

    /// <summary>
    /// Chooses the team of a player whom a newcomer follows into the match. A bot may have to make room there, but not one that keeps the
    /// place of a player who dropped out and may return.
    /// </summary>
    /// <param name="userId">Backend id of that player, as the newcomer tells it.</param>
    /// <returns>-1 when there is no such player, or no room in the team.</returns>
    protected int GetFriendTeam(string? userId)
    {
        if (GetPlayerGameInfoByPlayfabId(userId) is not { team: var team })
            return -1;
        var hasRoom = GetTeamMemberCount(team) < Room?.MaxPlayers / 2
            || (playerGameInfos.Exists(info => info.team == team && info.IsPlainBot) && RemoveUnActivePlayer(team));
        return hasRoom ? team : -1;
    }

    /// <summary>Above 0 when team 1 is the larger one.</summary>
    public int GetSmallestTeam() => GetTeamMemberCount(1) - GetTeamMemberCount(0);

    /// <summary>
    /// Frees a place that is held by a bot or a player who has left, in the team with more bots if either will do. Plain bots go first,
    /// since a player who dropped out may return for the record. Among them goes the one with the fewest kills, since its record disappears
    /// while the team keeps the points.
    /// </summary>
    /// <param name="force_team">-1 for either team.</param>
    /// <returns>False when no participant can be removed.</returns>
    private bool RemoveUnActivePlayer(int force_team)
    {
        var candidates = playerGameInfos.FindAll(info =>
            (force_team < 0 || info.team == force_team) && (info.IsBot || Room?.FindPlayer(info.id) is null));
        if (candidates.Count == 0)
            return false;
        var team = force_team >= 0 ? force_team : GetBotCount(0).CompareTo(GetBotCount(1)) switch { > 0 => 0, < 0 => 1, _ => -1 };
        if (candidates.Exists(static info => info.IsPlainBot))
            candidates.RemoveAll(static info => !info.IsPlainBot);
        var inTeam = candidates.FindAll(info => info.team == team);
        var gone = (inTeam.Count > 0 ? inTeam : candidates).MinBy(static info => (info.killCount, URandom.core.value))!;
        RemoveGameInfo(gone.id);
        return true;
    }
}
