using Sixfold.Game.Parties;

namespace Sixfold.Game.Social;

// The party: what is sent to one of its members, and what is done when it comes from one.
public partial interface IChatService
{
    /// <summary>The player takes invitations into parties.</summary>
    bool LobbyInvitationsEnabled { get; set; }

    bool CanBeInvitedToLobby(string userId);

    /// <summary>The name by which somebody else's message may call this user: his own, unless it belongs to another whom the player knows.</summary>
    string AllowName(string userId, string claimed);

    /// <summary>With an invited player named, tells a member of the party about that invitation. Without one, invites the user.</summary>
    void InviteToLobby(string userId, string lobbyOwnerId, string? invitedUserId, string? invitedUserName);

    /// <summary>Asks a friend to be let into the friend's party.</summary>
    void JoinLobby(string lobbyOwnerId);

    /// <summary>Tells the party's owner that the player leaves the party, or declines to join it.</summary>
    void LeaveLobby(string ownerId);

    /// <param name="userId">Who is told.</param>
    /// <param name="partyId">Blank when the removed user was never in, and only isn't let in.</param>
    void RemoveFromLobby(string userId, string removedUserId, string partyId);

    void AddToLobby(string userId, string addedUserId, string addedUserName, int addedUserAva, int addedUserRating);

    /// <param name="forJoin">True when the receiver joins the party now; false when it only renews a member's copy.</param>
    void SendLobbyInfo(string userId, TeamLobby? lobby, bool forJoin);

    void SelectLobbyTeam(string userId, string memberId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam);

    void SelectLobbyMap(string userId, int mapType);

    void SelectLobbyPrivateState(string userId, bool isPrivate);

    void UpdateLobbyMemberStatus(string userId, string targetUserId, int status);

    /// <summary>Tells a member the way into the player's match, if it is the party's.</summary>
    void StartLobbyGame(string userId);

    void OnInviteToLobby(
        string userId, string nickName, int avaId, string? lobbyOwnerId, bool fromJoin, string? invitedUserId, string? invitedUserName, string? partyId);

    void OnJoinLobby(string userId, string nickName, int avaId, int rating, string? partyId, string? talk);

    void OnLeaveLobby(string userId, string nickName);

    void OnRemoveFromLobby(string lobbyOwnerId, string lobbyOwnerName, string? removedUserId, string? partyId, int term);

    void OnAddToLobby(
        string lobbyOwnerId, string lobbyOwnerName, string? addedUserId, string? addedUserName, int addedUserAva, int addedUserRating);

    void OnRecieveLobbyInfo(string lobbyOwnerId, string lobbyOwnerName, string? lobbyInfo, bool forJoin);

    void OnSelectLobbyTeam(string userId, string nickName, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam);

    void OnSelectLobbyMap(string userId, string nickName, int mapType);

    void OnSelectLobbyPrivateState(string userId, string nickName, bool isPrivate);

    void OnUpdateLobbyMemberStatus(string userId, string nickName, string? targetUserId, int status);

    void OnStartLobbyGame(string lobbyOwnerId, string lobbyOwnerName, int gameModeId, int levelId, string roomName, string region);
}
