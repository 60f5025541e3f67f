using Sixfold.Game.Core;
using Sixfold.Game.Parties;

namespace Sixfold.Game.Match;

/// <summary>Who plays on which side. The master decides.</summary>
public abstract partial class BaseGameMode
{
    private int _lastTeam;

    /// <summary>The smaller team; they take turns while equal. In a full match a bot, or who left, makes room.</summary>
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

    /// <summary>The team that a member of the party chose; the other one when his is full of members.</summary>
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
    /// The team of somebody whom a newcomer follows into the match. A bot makes room there, but nobody's place who dropped out and may come
    /// back.
    /// </summary>
    /// <param name="userId">As the newcomer tells it.</param>
    /// <returns>-1 when there is no such player, or no room beside him.</returns>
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
    /// Frees a place that a bot holds, or a player who is gone; in the team with more bots if that is open. Who dropped out may come back
    /// for his record, so his place goes last. Kills go with the record while the team keeps its points, so of several bots the one with
    /// the fewest makes room.
    /// </summary>
    /// <param name="force_team">-1 for either team.</param>
    /// <returns>False when nobody can go.</returns>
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
