using Sixfold.Game.Match;

namespace Sixfold.Game.Social;

// What the members of a party say.
public sealed partial class ChatService
{
    public void OnInviteToLobby(
        string userId, string nickName, int avaId, string? lobbyOwnerId, bool fromJoin, string? invitedUserId, string? invitedUserName) => Ignore(userId);

    public void OnJoinLobby(string userId, string nickName, int avaId, int rating) => Ignore(userId);

    public void OnLeaveLobby(string userId, string nickName) => Ignore(userId);

    public void OnRemoveFromLobby(string lobbyOwnerId, string lobbyOwnerName, string? removedUserId) => Ignore(lobbyOwnerId);

    public void OnAddToLobby(
        string lobbyOwnerId, string lobbyOwnerName, string? addedUserId, string? addedUserName, int addedUserAva, int addedUserRating) => Ignore(lobbyOwnerId);

    public void OnRecieveLobbyInfo(string lobbyOwnerId, string lobbyOwnerName, string? lobbyInfo, bool forJoin) => Ignore(lobbyOwnerId);

    public void OnSelectLobbyTeam(string userId, string nickName, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam) => Ignore(userId);

    public void OnSelectLobbyMap(string userId, string nickName, int mapType) => Ignore(userId);

    public void OnSelectLobbyPrivateState(string userId, string nickName, bool isPrivate) => Ignore(userId);

    public void OnUpdateLobbyMemberStatus(string userId, string nickName, string? targetUserId, int status) => Ignore(userId);

    public void OnStartLobbyGame(string lobbyOwnerId, string lobbyOwnerName, int gameModeId, int levelId, string roomName, string region) => Ignore(lobbyOwnerId);

    private void Ignore(string sender) => LogWarning("There are no parties yet: what {0} says about one is ignored.", sender);
}
