using Sixfold.Game.Core;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

// Who fights beside whom: members choose, and the owner can overrule them.
public sealed partial class TeamLobby
{
    private readonly List<TeamLobbyMember> firstTeam = [];
    private readonly List<TeamLobbyMember> secondTeam = [];

    /// <summary>Nobody changes teams any more. Once the result is told, those who are back already prepare the next match.</summary>
    private bool IsSettled => InGame ? StartGameTime > 0 : waitPlayersInRoom;

    /// <param name="teamIndex">0 for the first team.</param>
    public List<TeamLobbyMember> GetTeamMembers(int teamIndex) =>
        [.. (teamIndex == 0 ? firstTeam : secondTeam).Select(member => member.Copy())];

    /// <summary>The local player and this member are in the party, but will be opponents.</summary>
    public bool IsOpponent(string userId) =>
        lobbyMembers.Find(userId) is { } other && lobbyMembers.Find(PlayFabService.OwnId) is { } own && own.CurrentTeam != other.CurrentTeam;

    /// <summary>The local player's own choice.</summary>
    public void SelectTeam(LobbyTeamType team)
    {
        if (IsSettled || PlayFabService.OwnId is not { } me || lobbyMembers.Find(me) is not { } member)
            return;

        member.SelectedTeam = team;
        if (IsOwner)
        {
            member.ForcedTeam = LobbyTeamType.None;
            TellMembers((chat, id) => chat.SelectLobbyTeam(id, me, team, member.ForcedTeam));
        }
        else
        {
            chatService?.SelectLobbyTeam(lobbyOwner, me, team, member.ForcedTeam);
        }

        UpdateMemberSelectedTeam(me, team, member.ForcedTeam);
    }

    /// <summary>The owner puts a member into a team.</summary>
    public void ForceSelectedTeam(string userId, LobbyTeamType team)
    {
        if (IsSettled || !IsOwner || lobbyMembers.Find(userId) is not { } member)
            return;

        member.ForcedTeam = team;
        UpdateMemberSelectedTeam(userId, member.SelectedTeam, team);
    }

    /// <summary>Takes over a member's choice, whether it was made here or came by message.</summary>
    public void UpdateMemberSelectedTeam(string userId, LobbyTeamType selected, LobbyTeamType forced)
    {
        if (IsSettled || lobbyMembers.Find(userId) is not { } member)
            return;

        var before = member.CurrentTeam;
        var isOwnersOwn = IsOwner && userId == lobbyOwner;
        if (!isOwnersOwn)
        {
            member.SelectedTeam = selected;
            member.ForcedTeam = forced;
            TellMembers((chat, id) => chat.SelectLobbyTeam(id, userId, selected, forced));
        }

        AssignTeams();
        if (member.CurrentTeam != before)
            Dispatch(NotificationType.OnLobbyMemberChangeTeam, new LobbySwitchParams(userId, member.UserName, member.ForcedTeam != LobbyTeamType.None));
    }

    /// <summary>
    /// Members who chose a team or were put into one get it first, in their order, as long as it has room. The others fill the teams up.
    /// </summary>
    private void AssignTeams()
    {
        firstTeam.Clear();
        secondTeam.Clear();
        var left = new List<TeamLobbyMember>();
        foreach (var member in lobbyMembers)
        {
            var wanted = member.ForcedTeam != LobbyTeamType.None ? member.ForcedTeam : member.SelectedTeam;
            if (wanted == LobbyTeamType.None || !TryPlace(member, wanted))
                left.Add(member);
        }

        foreach (var member in left)
            if (!TryPlace(member, LobbyTeamType.FirstTeam))
                Place(member, LobbyTeamType.SecondTeam);
        Dispatch(NotificationType.UpdateLobbyTeams);
    }

    private bool TryPlace(TeamLobbyMember member, LobbyTeamType team)
    {
        if ((team == LobbyTeamType.FirstTeam ? firstTeam : secondTeam).Count >= teamSize)
            return false;
        Place(member, team);
        return true;
    }

    private void Place(TeamLobbyMember member, LobbyTeamType team)
    {
        (team == LobbyTeamType.FirstTeam ? firstTeam : secondTeam).Add(member);
        member.CurrentTeam = team;
    }
}
