using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

// What the members of a party say. Only its owner changes it, and nobody is drawn into one that he didn't ask for.
public sealed partial class ChatService
{
    /// <summary>Seconds after a break of the own line in which the others may have gone on without this player.</summary>
    private const double SecondsOfDoubt = 60;

    /// <summary>For a way into a party: without a word by then there is nobody left who could show it.</summary>
    private const double SecondsForParty = 10;

    /// <summary>Whose party the player wants into, and until when an answer counts.</summary>
    private (string Member, double Until) wantedLobby = ("", 0);

    /// <summary>He was told that he can't come. An answer that crosses with that still lets him in.</summary>
    private bool wasRefused;

    private TeamLobby? Lobby => player_data_service.CurrentTeamLobby;

    /// <summary>Whoever only searches still waits among the menus, and the range is no match.</summary>
    private static bool IsInMatch => Network.Client.CurrentRoom is not null && !SceneIds.IsInLobby && !RangeVisit.IsOpen;

    public void OnInviteToLobby(
        string userId, string nickName, int avaId, string? lobbyOwnerId, bool fromJoin, string? invitedUserId, string? invitedUserName)
    {
        if (string.IsNullOrWhiteSpace(lobbyOwnerId) || PlayFabService.OwnId is not { } me)
            return;
        var isInvited = Lobby is { } party && party.IsInvited(userId);
        if (fromJoin)
        {
            // Whom the player asked or called himself knows the way to his owner. Nobody else does.
            if (!IsWanted(userId) && !isInvited)
                return;
            // One request is enough: a second answer may find the player gone again, and his no to it would end a new invitation.
            if (IsWanted(lobbyOwnerId))
                return;
            if (Lobby is not { IsShared: true })
                JoinLobby(lobbyOwnerId);
            else if (isInvited)
                CallFromParty(userId, lobbyOwnerId);
        }
        else if (Lobby is { } own && own.LobbyOwner == lobbyOwnerId)
        {
            // Never refused, whoever sent it and wherever the player is: he would leave his own party.
            if (!string.IsNullOrWhiteSpace(invitedUserId) && invitedUserId != me && own.TryGetLobbyMember(userId, out _))
                Dispatch(NotificationType.OnMemberInviteToLobby, new NotificationParams(new object?[] { me, nickName, invitedUserName }));
        }
        else if (!isInvited && (player_data_service.GetFriendStatus(userId) & AgreedHere) == 0)
        {
            // Whoever reads a player's id somewhere could fill his lobby with notices.
        }
        else if (IsInMatch || !LobbyInvitationsEnabled)
        {
            Refuse(userId, lobbyOwnerId);
        }
        else if (isInvited)
        {
            // Each has called the other. Whoever is alone goes, and of two the same one on both sides.
            if (Lobby is { IsShared: false } && string.CompareOrdinal(me, userId) > 0)
                JoinLobby(lobbyOwnerId);
            else
                InviteToLobby_Internal(userId, Lobby!.LobbyOwner, true, null, null);
        }
        else if (Lobby is { IsShared: true })
        {
            Refuse(userId, lobbyOwnerId);
        }
        else if (!IsWanted(userId))
        {
            TellOfParty(FriendRecivedInfoType.InviteLobby, lobbyOwnerId, nickName, avaId);
        }
    }

    public void OnJoinLobby(string userId, string nickName, int avaId, int rating)
    {
        var isMember = Lobby is { IsOwner: true } own && own.TryGetLobbyMember(userId, out _);
        if (isMember)
            Lobby!.UpdateMember(userId, nickName, avaId, rating);
        if (IsWanted(userId) && !IsInMatch)
        {
            // Each has asked the other: one takes the other in, the same on both sides, also when he has just closed his own party.
            if (string.CompareOrdinal(PlayFabService.OwnId, userId) > 0)
                return;
            if (Lobby is null)
                OpenParty();
        }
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
        else
            Welcome(userId, nickName, avaId);
    }

    public void OnLeaveLobby(string userId, string nickName)
    {
        if (Lobby is not { } lobby || userId == lobby.LobbyOwner)
            return;
        if (lobby.TakeRefusal(userId))
            TellOfParty(FriendRecivedInfoType.DeclinedLobby, userId, nickName, PictureOf(userId));
        else if (lobby.IsOwner)
            LetGo(userId, static (party, id) => party.RemoveMember(id));
    }

    public void OnRemoveFromLobby(string lobbyOwnerId, string lobbyOwnerName, string? removedUserId)
    {
        if (removedUserId is null)
            return;
        var isMe = removedUserId == PlayFabService.OwnId;
        if (isMe && IsWanted(lobbyOwnerId))
        {
            wasRefused = true;
            TellOfRefusal(lobbyOwnerId, lobbyOwnerName);
        }
        else if (Lobby is { } lobby && (lobbyOwnerId == lobby.LobbyOwner || (isMe && WasGivenUp(lobby, lobbyOwnerId))))
        {
            var picture = PictureOf(lobbyOwnerId);
            LetGo(removedUserId, static (party, id) => party.RemoveMember(id));
            if (isMe)
                TellOfParty(FriendRecivedInfoType.RemovedFromLobby, lobbyOwnerId, lobbyOwnerName, picture);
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
            // On a bad line he may be in a match by now.
            var isWanted = WasAsked(lobbyOwnerId) && !IsInMatch;
            if (isWanted)
            {
                wantedLobby = default;
                StopSearch();
            }
            // Otherwise the others would wait there for somebody who never comes.
            if (!isWanted || !player_data_service.TryJoinTeamLobby(lobbyInfo))
                LeaveLobby(lobbyOwnerId);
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
        var isBesideHim = Lobby!.GetLobbyMember(PlayFabService.OwnId)?.CurrentTeam == Lobby.GetLobbyMember(lobbyOwnerId)!.CurrentTeam;
        // The match may be that of somebody else, who doesn't know the party's teams.
        var match = new SearchMatchData((GameModes)gameModeId, levelId) { IsParty = true, RoomName = roomName, Region = region, Friend = isBesideHim ? lobbyOwnerId : "" };
        if (!IsInMatch || GameModeManager.CurrentGameMode is { IsResultTold: true })
        {
            Lobby.NextMatch = match;
            return;
        }
        // He plays elsewhere, and the others go on without him.
        var picture = PictureOf(lobbyOwnerId);
        player_data_service.DeleteTeamLobby(Lobby, fromGameEnd: true);
        TellOfParty(FriendRecivedInfoType.RemovedFromLobby, lobbyOwnerId, lobbyOwnerName, picture);
    }

    private bool IsWanted(string memberId) => !wasRefused && WasAsked(memberId);

    private bool WasAsked(string memberId) => wantedLobby.Member == memberId && World.Clock.RealNow < wantedLobby.Until;

    private void Refuse(string userId, string lobbyOwnerId)
    {
        LeaveLobby(lobbyOwnerId);
        if (userId != lobbyOwnerId)
            LeaveLobby(userId);
    }

    /// <summary>Answers somebody who called the player, whom the player has called too, that he isn't free. Then he may follow.</summary>
    private void CallFromParty(string userId, string lobbyOwnerId)
    {
        Refuse(userId, lobbyOwnerId);
        InviteToLobby(userId, Lobby!.LobbyOwner, null, null);
    }

    private void OpenParty()
    {
        player_data_service.CreateTeamLobby(null, null);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
    }

    private void Welcome(string userId, string nickName, int avaId)
    {
        wantedLobby = default;
        TellOfParty(FriendRecivedInfoType.JoinedLobby, userId, nickName, avaId);
    }

    /// <summary>A member goes. Whose party ends by that reads it wherever he is.</summary>
    private void LetGo(string userId, Action<TeamLobby, string> remove)
    {
        if (Lobby is not { } lobby || lobby.GetLobbyMember(userId) is not { } gone)
            return;
        remove(lobby, userId);
        if (Lobby is { IsForsaken: true })
            TellOfParty(FriendRecivedInfoType.LeftLobby, userId, gone.UserName, gone.AvatarId);
    }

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
