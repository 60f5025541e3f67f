using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

// What arrives from the members of a party. Only the owner changes the party, and no player is drawn into one without having asked.
public sealed partial class ChatService
{
    /// <summary>For so many seconds after this player's connection was back, the others may have gone on without this player.</summary>
    private const double SecondsOfDoubt = 60;

    /// <summary>How long the player waits to be let into a party. If nobody has answered by then, nobody is left to do so.</summary>
    private const double SecondsForParty = 10;

    /// <summary>The member whose party the player wants to join, and until when an answer counts.</summary>
    private (string Member, double Until) wantedLobby = ("", 0);

    /// <summary>The player was told that the party is closed. If the owner's acceptance was already on its way, it still counts.</summary>
    private bool wasRefused;

    private TeamLobby? Lobby => player_data_service.CurrentTeamLobby;

    /// <summary>A player who only searches for a match is still in the menus, and the shooting range is no match.</summary>
    private static bool IsInMatch => Network.Client.CurrentRoom is not null && !SceneIds.IsInLobby && !RangeVisit.IsOpen;

    public void OnInviteToLobby(
        string userId, string nickName, int avaId, string? lobbyOwnerId, bool fromJoin, string? invitedUserId, string? invitedUserName)
    {
        if (string.IsNullOrWhiteSpace(lobbyOwnerId) || PlayFabService.OwnId is not { } me)
            return;
        var isInvited = Lobby is { } party && party.IsInvited(userId);
        if (fromJoin)
        {
            // A member shows the way to the party's owner. Follow only a member whom the player has asked or invited.
            if (!IsWanted(userId) && !isInvited)
                return;
            // Ask the owner only once. A second answer might arrive after the player has left again, and declining that would end a newer
            // invitation.
            if (IsWanted(lobbyOwnerId))
                return;
            if (Lobby is not { IsShared: true })
                JoinLobby(lobbyOwnerId);
            else if (isInvited)
                CallFromParty(userId, lobbyOwnerId);
        }
        else if (Lobby is { } own && own.LobbyOwner == lobbyOwnerId)
        {
            // News of the player's own party. Never answer it with a refusal, wherever the player is: the owner would take that for leaving.
            if (!string.IsNullOrWhiteSpace(invitedUserId) && invitedUserId != me && own.TryGetLobbyMember(userId, out _))
                Dispatch(NotificationType.OnMemberInviteToLobby, new NotificationParams(new object?[] { me, nickName, invitedUserName }));
        }
        else if (!isInvited && (player_data_service.GetFriendStatus(userId) & AgreedHere) == 0)
        {
            // A stranger invites the player. Ignore it, or anybody who knows a player's id could flood the player with invitations.
        }
        else if (IsInMatch || !LobbyInvitationsEnabled)
        {
            Refuse(userId, lobbyOwnerId);
        }
        else if (isInvited)
        {
            // Both players have invited each other. A player alone in a party goes to the other; if both are alone, the ids decide, so that only
            // one goes.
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
            // Both players have asked to join each other. The ids decide who takes the other in, even if that player has just closed the own party.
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
            // The member's program was started anew before the party noticed that it was gone. Send the party again.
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
            // The answer may be late, and the player may be in a match by now.
            var isWanted = WasAsked(lobbyOwnerId) && !IsInMatch;
            if (isWanted)
            {
                wantedLobby = default;
                StopSearch();
            }
            // Tell the owner that the player doesn't come, or the party would wait for a member who never appears.
            if (!isWanted || !player_data_service.TryJoinTeamLobby(lobbyInfo))
                LeaveLobby(lobbyOwnerId);
        }
    }

    public void OnSelectLobbyTeam(string userId, string nickName, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam)
    {
        if (targetUserId is null || !MaySpeakFor(userId, targetUserId))
            return;
        // Members choose their own team, but can't undo where the owner has put them.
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
        // The room's master may be a stranger who doesn't know the party's teams. So a member of the owner's team asks to be put beside the owner.
        var match = new SearchMatchData((GameModes)gameModeId, levelId) { IsParty = true, RoomName = roomName, Region = region, Friend = isBesideHim ? lobbyOwnerId : "" };
        if (!IsInMatch || GameModeManager.CurrentGameMode is { IsResultTold: true })
        {
            Lobby.NextMatch = match;
            return;
        }
        // The player is in another match, and the party goes on without the player.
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

    /// <summary>
    /// Both players have invited each other, but this one is in a party with others and stays there. The other player is told so and may join it.
    /// </summary>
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

    /// <summary>Removes a member. If that leaves the player alone in the party, the player is told so, in whatever menu.</summary>
    private void LetGo(string userId, Action<TeamLobby, string> remove)
    {
        if (Lobby is not { } lobby || lobby.GetLobbyMember(userId) is not { } gone)
            return;
        remove(lobby, userId);
        if (Lobby is { IsForsaken: true })
            TellOfParty(FriendRecivedInfoType.LeftLobby, userId, gone.UserName, gone.AvatarId);
    }

    private bool IsFromOwner(string userId) => Lobby is { } lobby && lobby.LobbyOwner == userId;

    /// <summary>The owner may speak for every member, a member only for himself. A sender who is no longer a member is told so.</summary>
    private bool MaySpeakFor(string userId, string targetUserId)
    {
        if (Lobby is not { } lobby)
            return false;
        if (lobby.IsOwner && !lobby.TryGetLobbyMember(userId, out _))
            RemoveFromLobby(userId, userId);
        return lobby.TryGetLobbyMember(targetUserId, out _) && (userId == lobby.LobbyOwner || userId == targetUserId);
    }

    /// <summary>
    /// After a long break the player may still believe to be a member, or even the owner, of a party that has gone on. Then any member may say
    /// otherwise.
    /// </summary>
    private bool WasGivenUp(TeamLobby lobby, string userId) =>
        lobby.TryGetLobbyMember(userId, out _) && World.Clock.RealNow - ConnectedTime < SecondsOfDoubt;
}
