using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

// What members of the party say. Only its owner changes it, and nobody is taken into a party that he hasn't asked to join.
public sealed partial class PartyService
{
    public void OnRemoveFromLobby(string userId, string nickName, string? removedUserId, string? partyId, int term)
    {
        if (removedUserId is null)
            return;
        var isMe = removedUserId == PlayFabService.OwnId;
        var isBelieved = questions.Hear(userId);
        if (Current is { } party && party.LobbyID == partyId && (IsFromOwner(userId) || (isMe && isBelieved && party.IsOlderThan(term, userId))))
        {
            guests.Forget(removedUserId);
            if (isMe)
                EndByOthers(userId, nickName);
            else
                LetGo(removedUserId, static (party, id) => party.RemoveMember(id));
        }
        else if (isMe && request.IsOpenTo(userId) && string.IsNullOrWhiteSpace(partyId))
        {
            request.Refuse();
            TellOfRefusal(userId, nickName);
        }
    }

    public void OnAddToLobby(string ownerId, string? addedUserId, string? addedUserName, int addedUserAvatar, int addedUserRating)
    {
        if (!IsFromOwner(ownerId) || string.IsNullOrWhiteSpace(addedUserId))
            return;
        if (Current!.AddMember(addedUserId, addedUserName ?? "", addedUserAvatar, addedUserRating) == AddLobbyMemberResult.Success)
            NoteForChat(addedUserId, addedUserName ?? "", "ids_lobbychat_join");
        guests.Forget(addedUserId);
        ExpectMembers(Current);
    }

    public void OnRecieveLobbyInfo(string ownerId, string? lobbyInfo, bool forJoin)
    {
        if (lobbyInfo is null || TeamLobby.Deserialize(lobbyInfo, this, chatService) is not { } party)
            return;
        if (Current is { } own && own.LobbyID == party.LobbyID)
        {
            Take(own, party, ownerId);
            return;
        }
        if (!forJoin || party.LobbyOwner != ownerId)
            return;
        // When the answer comes late, the player may be in a match by now.
        var isWanted = request.WasMadeTo(ownerId) && !netService.IsInMatch;
        if (isWanted)
        {
            request.End();
            netService.StopSearch();
        }
        // The owner has made the player a member already, so he must hear that the player doesn't come.
        if (!isWanted || !TryJoin(party))
            chatService.LeaveLobby(ownerId);
    }

    public void OnSelectLobbyTeam(string userId, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam)
    {
        if (targetUserId is null || !MaySpeakFor(userId, targetUserId))
            return;
        // Members choose a team, but can't undo that the owner has put them into one.
        var forced = IsFromOwner(userId) ? forcedTeam : Current!.GetLobbyMember(targetUserId)!.ForcedTeam;
        Current!.UpdateMemberSelectedTeam(targetUserId, selectedTeam, forced);
    }

    public void OnSelectLobbyMap(string userId, int mapType)
    {
        if (IsFromOwner(userId))
            Current!.MapType = mapType;
    }

    public void OnSelectLobbyPrivateState(string userId, bool isPrivate)
    {
        if (!IsFromOwner(userId))
            return;
        Current!.IsPrivate = isPrivate;
        Dispatch(NotificationType.UpdateLobbyPrivateState);
    }

    public void OnUpdateLobbyMemberStatus(string userId, string? targetUserId, int status)
    {
        if (targetUserId is not null && MaySpeakFor(userId, targetUserId))
            Current!.UpdateMemberStatus(userId, targetUserId, status);
    }

    public void OnStartLobbyGame(string ownerId, string ownerName, int gameModeId, int levelId, string roomName, string region)
    {
        if (!IsFromOwner(ownerId) || Network.Client.CurrentRoom?.Name == roomName || !MatchRoom.IsOpenKind(gameModeId, levelId))
            return;
        // The match may have been opened by a stranger, whose program doesn't know the party's teams. There the player follows the owner.
        var match = new SearchMatchData((GameModes)gameModeId, levelId) { IsParty = true, RoomName = roomName, Region = region, Friend = Current!.IsOpponent(ownerId) ? "" : ownerId };
        // Whoever fights on without other people, as after a lost connection, follows afterwards.
        if (!netService.IsInMatch || Network.Client.OfflineMode || GameModeManager.CurrentGameMode is { IsResultTold: true })
        {
            NextMatch = match;
            return;
        }
        // The player is busy in another match, so the party goes on without him.
        EndByOthers(ownerId, ownerName);
    }

    /// <summary>The player is no member any more, and is told so.</summary>
    private void EndByOthers(string userId, string nickName)
    {
        var picture = PictureOf(userId);
        Leave(Current, fromGameEnd: false);
        Tell(FriendRecivedInfoType.RemovedFromLobby, userId, nickName, picture);
    }

    /// <summary>Takes somebody out of the party's copy, and tells the player if that leaves him alone there.</summary>
    private void LetGo(string userId, Action<TeamLobby, string> remove)
    {
        if (Current is not { } party)
            return;
        var gone = party.GetLobbyMember(userId);
        if (gone is not null)
            NoteForChat(userId, gone.UserName, "ids_lobbychat_leave");
        remove(party, userId);
        if (gone is not null && IsForsaken)
            Tell(FriendRecivedInfoType.LeftLobby, userId, gone.UserName, gone.AvatarId);
    }

    private bool IsFromOwner(string userId) => Current is { } party && party.LobbyOwner == userId;

    /// <summary>The owner may speak for every member, a member only for himself.</summary>
    private bool MaySpeakFor(string userId, string targetUserId) =>
        Current?.GetLobbyMember(targetUserId) is not null && (userId == targetUserId || IsFromOwner(userId));
}
