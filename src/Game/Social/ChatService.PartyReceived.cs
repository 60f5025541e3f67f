using Sixfold.Game.Parties;

namespace Sixfold.Game.Social;

// Messages of a party's members go to the party service, which decides what they mean.
public sealed partial class ChatService
{
    public void OnInviteToLobby(
        string userId, string nickName, int avaId, string? lobbyOwnerId, bool fromJoin, string? invitedUserId, string? invitedUserName, string? partyId) =>
        parties.OnInviteToLobby(userId, nickName, avaId, lobbyOwnerId, fromJoin, invitedUserId, invitedUserName, partyId);

    public void OnJoinLobby(string userId, string nickName, int avaId, int rating, string? partyId, string? talk) =>
        parties.OnJoinLobby(userId, nickName, avaId, rating, partyId, talk);

    public void OnLeaveLobby(string userId, string nickName) => parties.OnLeaveLobby(userId, nickName);

    public void OnRemoveFromLobby(string lobbyOwnerId, string lobbyOwnerName, string? removedUserId, string? partyId, int term) =>
        parties.OnRemoveFromLobby(lobbyOwnerId, lobbyOwnerName, removedUserId, partyId, term);

    public void OnAddToLobby(
        string lobbyOwnerId, string lobbyOwnerName, string? addedUserId, string? addedUserName, int addedUserAva, int addedUserRating) =>
        parties.OnAddToLobby(lobbyOwnerId, addedUserId, addedUserName, addedUserAva, addedUserRating);

    public void OnRecieveLobbyInfo(string lobbyOwnerId, string lobbyOwnerName, string? lobbyInfo, bool forJoin) =>
        parties.OnRecieveLobbyInfo(lobbyOwnerId, lobbyInfo, forJoin);

    public void OnSelectLobbyTeam(string userId, string nickName, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam) =>
        parties.OnSelectLobbyTeam(userId, targetUserId, selectedTeam, forcedTeam);

    public void OnSelectLobbyMap(string userId, string nickName, int mapType) => parties.OnSelectLobbyMap(userId, mapType);

    public void OnSelectLobbyPrivateState(string userId, string nickName, bool isPrivate) => parties.OnSelectLobbyPrivateState(userId, isPrivate);

    public void OnUpdateLobbyMemberStatus(string userId, string nickName, string? targetUserId, int status) =>
        parties.OnUpdateLobbyMemberStatus(userId, targetUserId, status);

    public void OnStartLobbyGame(string lobbyOwnerId, string lobbyOwnerName, int gameModeId, int levelId, string roomName, string region) =>
        parties.OnStartLobbyGame(lobbyOwnerId, lobbyOwnerName, gameModeId, levelId, roomName, region);
}
