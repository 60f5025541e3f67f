using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Social;

// What the members of a party say. Only its owner changes it, and nobody is drawn into one that he didn't ask for.
public sealed partial class ChatService
{
    /// <summary>Seconds after a break of the own line in which the others may have gone on without this player.</summary>
    private const double SecondsOfDoubt = 60;

    /// <summary>Whose party the player wants into, and until when an answer counts.</summary>
    private (string Member, double Until) wantedLobby = ("", 0);

    private TeamLobby? Lobby => player_data_service.CurrentTeamLobby;

    /// <summary>Whoever only searches still waits among the menus.</summary>
    private static bool IsInMatch => Network.Client.CurrentRoom is not null && !SceneIds.IsInLobby;

    public void OnInviteToLobby(
        string userId, string nickName, int avaId, string? lobbyOwnerId, bool fromJoin, string? invitedUserId, string? invitedUserName)
    {
        if (string.IsNullOrWhiteSpace(lobbyOwnerId) || PlayFabService.OwnId is not { } me)
            return;
        if (fromJoin)
        {
            // The member who was asked knows the way to his owner. Nobody else does.
            if (IsWanted(userId) && Lobby is null)
                JoinLobby(lobbyOwnerId);
        }
        else if (Lobby is { } own && own.LobbyOwner == lobbyOwnerId)
        {
            // Never refused, whoever sent it and wherever the player is: he would leave his own party.
            if (!string.IsNullOrWhiteSpace(invitedUserId) && invitedUserId != me && own.TryGetLobbyMember(userId, out _))
                Dispatch(NotificationType.OnMemberInviteToLobby, new NotificationParams(new object?[] { me, nickName, invitedUserName }));
        }
        else if (IsInMatch || !LobbyInvitationsEnabled || Lobby is not null)
        {
            LeaveLobby(lobbyOwnerId);
        }
        else
        {
            TellReceived(FriendRecivedInfoType.InviteLobby, lobbyOwnerId, nickName, avaId);
        }
    }

    public void OnJoinLobby(string userId, string nickName, int avaId, int rating)
    {
        var isMember = Lobby is { IsOwner: true } own && own.TryGetLobbyMember(userId, out _);
        if (isMember)
            Lobby!.UpdateMember(userId, nickName, avaId, rating);
        if (Lobby is not { WaitPlayersInRoom: false, InGame: false } lobby)
        {
            if (!isMember)
                RemoveFromLobby(userId, userId);
            return;
        }
        if (userId == lobby.LobbyOwner)
            return;
        if (!lobby.IsOwner)
            InviteToLobby_Internal(userId, lobby.LobbyOwner, true, null, null);
        else if (isMember)
            // His program began anew before anybody missed him.
            SendLobbyInfo(userId, lobby, true);
        else if (lobby.AddMember(userId, nickName, avaId, rating) == AddLobbyMemberResult.LobbyIsFull)
            RemoveFromLobby(userId, userId);
    }

    public void OnLeaveLobby(string userId, string nickName)
    {
        if (Lobby is { IsOwner: true } lobby && userId != lobby.LobbyOwner)
            lobby.RemoveMember(userId);
    }

    public void OnRemoveFromLobby(string lobbyOwnerId, string lobbyOwnerName, string? removedUserId)
    {
        if (removedUserId is null)
            return;
        var isMe = removedUserId == PlayFabService.OwnId;
        if (Lobby is not { } lobby)
        {
            if (isMe && IsWanted(lobbyOwnerId))
                TellReceived(FriendRecivedInfoType.RefusedByLobby, lobbyOwnerId, lobbyOwnerName, UserDBManager.userFriends.GetFriendRecord(lobbyOwnerId, true)?.friendAvaId ?? 0);
        }
        else if (lobbyOwnerId == lobby.LobbyOwner || (isMe && WasGivenUp(lobby, lobbyOwnerId)))
        {
            var picture = lobby.GetLobbyMember(lobbyOwnerId)?.AvatarId ?? 0;
            lobby.RemoveMember(removedUserId);
            if (isMe)
                TellReceived(FriendRecivedInfoType.RemovedFromLobby, lobbyOwnerId, lobbyOwnerName, picture);
        }
    }

    public void OnAddToLobby(
        string lobbyOwnerId, string lobbyOwnerName, string? addedUserId, string? addedUserName, int addedUserAva, int addedUserRating)
    {
        if (IsFromOwner(lobbyOwnerId) && !string.IsNullOrWhiteSpace(addedUserId))
            Lobby!.AddMember(addedUserId, addedUserName ?? "", addedUserAva, addedUserRating);
    }

    public void OnRecieveLobbyInfo(string lobbyOwnerId, string lobbyOwnerName, string? lobbyInfo, bool forJoin)
    {
        if (lobbyInfo is null)
            return;
        if (!forJoin)
        {
            player_data_service.UpdateTeamLobbyData(lobbyInfo, lobbyOwnerId);
        }
        else if (TeamLobby.Deserialize(lobbyInfo, player_data_service, this) is { } party && party.LobbyOwner == lobbyOwnerId && party.LobbyID != Lobby?.LobbyID)
        {
            // Otherwise he would wait there for somebody who never comes.
            if (!IsWanted(lobbyOwnerId) || !player_data_service.TryJoinTeamLobby(lobbyInfo))
                LeaveLobby(lobbyOwnerId);
            wantedLobby = default;
        }
    }

    public void OnSelectLobbyTeam(string userId, string nickName, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam)
    {
        if (targetUserId is null || !MaySpeakFor(userId, targetUserId))
            return;
        // A member chooses, but doesn't free himself from where his owner has put him.
        var forced = IsFromOwner(userId) ? forcedTeam : Lobby!.GetLobbyMember(targetUserId)!.ForcedTeam;
        Lobby!.UpdateMemberSelectedTeam(targetUserId, selectedTeam, forced);
    }

    public void OnSelectLobbyMap(string userId, string nickName, int mapType)
    {
        if (IsFromOwner(userId))
            Lobby!.MapType = mapType;
    }

    public void OnSelectLobbyPrivateState(string userId, string nickName, bool isPrivate)
    {
        if (!IsFromOwner(userId))
            return;
        Lobby!.IsPrivate = isPrivate;
        Dispatch(NotificationType.UpdateLobbyPrivateState);
    }

    public void OnUpdateLobbyMemberStatus(string userId, string nickName, string? targetUserId, int status)
    {
        if (targetUserId is not null && MaySpeakFor(userId, targetUserId))
            Lobby!.UpdateMemberStatus(userId, targetUserId, status);
    }

    public void OnStartLobbyGame(string lobbyOwnerId, string lobbyOwnerName, int gameModeId, int levelId, string roomName, string region)
    {
        if (!IsFromOwner(lobbyOwnerId) || Network.Client.CurrentRoom?.Name == roomName || !IsOpenMatch(gameModeId, levelId))
            return;
        var match = new SearchMatchData((GameModes)gameModeId, levelId) { IsParty = true, RoomName = roomName, Region = region };
        if (!IsInMatch)
            match.Show();
        else if (GameModeManager.CurrentGameMode is { IsResultTold: true })
            Lobby!.NextMatch = match;
        else
            player_data_service.DeleteTeamLobby(Lobby, fromGameEnd: true);
    }

    private bool IsWanted(string memberId) => wantedLobby.Member == memberId && World.Clock.RealNow < wantedLobby.Until;

    private bool IsFromOwner(string userId) => Lobby is { } lobby && lobby.LobbyOwner == userId;

    /// <summary>The owner for everybody, a member for himself. Who isn't one any more is told so.</summary>
    private bool MaySpeakFor(string userId, string targetUserId)
    {
        if (Lobby is not { } lobby)
            return false;
        if (lobby.IsOwner && !lobby.TryGetLobbyMember(userId, out _))
            RemoveFromLobby(userId, userId);
        return lobby.TryGetLobbyMember(targetUserId, out _) && (userId == lobby.LobbyOwner || userId == targetUserId);
    }

    /// <summary>Whoever comes back after a long break still takes himself for a member, or for the owner. One of the others knows better.</summary>
    private bool WasGivenUp(TeamLobby lobby, string userId) =>
        lobby.TryGetLobbyMember(userId, out _) && World.Clock.RealNow - ConnectedTime < SecondsOfDoubt;
}
