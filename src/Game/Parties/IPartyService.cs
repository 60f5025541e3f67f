using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

/// <summary>
/// The home of the player's party: his copy of it, who is called into it, whom he asks for the way into another, and how he comes back
/// after a break of his line. Everybody else asks here, or tells what has happened.
/// </summary>
public interface IPartyService : IService
{
    /// <summary>Null while he is in none.</summary>
    TeamLobby? Current { get; }

    /// <summary>The player is alone in his party and waits for nobody: it is over once he looks elsewhere.</summary>
    bool IsForsaken { get; }

    /// <summary>The party's match, which runs without the player so far. He follows as soon as he is in the lobby.</summary>
    SearchMatchData? NextMatch { get; set; }

    /// <summary>The player has seen which map the party plays on, so no other takes its place.</summary>
    bool IsMapKnown { get; set; }

    /// <summary>Opens a party, unless there is one, and calls a friend into it.</summary>
    /// <param name="friendId">Blank for nobody.</param>
    /// <param name="friendName">The same one's name.</param>
    void Open(string? friendId, string? friendName);

    /// <summary>Tells the party that somebody is called into it, and waits for him.</summary>
    void Call(string friendId, string? friendName);

    /// <summary>Asks somebody for the way into his party.</summary>
    void Ask(string memberId);

    /// <inheritdoc cref="IPlayerDataService.TryJoinTeamLobby"/>
    bool TryJoin(string lobbyData);

    /// <inheritdoc cref="IPlayerDataService.UpdateTeamLobbyData"/>
    bool Update(string lobbyData, string senderId);

    /// <inheritdoc cref="IPlayerDataService.DeleteTeamLobby"/>
    void Leave(TeamLobby? party, bool fromGameEnd);

    /// <summary>
    /// The player is out of the match that his party plays. He stays with his friends as long as they have him, also if his line has broken.
    /// </summary>
    void LeaveMatch();

    /// <summary>Shows the party's page, or leaves that to the lobby while the player is elsewhere.</summary>
    void ShowPage();

    /// <summary>The player is in a chat channel, for the first time or after a break.</summary>
    /// <param name="before">Who was there before, in the order in which they came; the player too if nobody has missed him.</param>
    void OnEntered(string channel, IReadOnlyList<string> before);

    /// <summary>Somebody has left a chat channel, or didn't come back to it.</summary>
    void OnGone(string channel, string userId);

    void OnInviteToLobby(string userId, string nickName, int avatarId, string? ownerId, bool fromJoin, string? invitedUserId, string? invitedUserName);

    void OnJoinLobby(string userId, string nickName, int avatarId, int rating);

    void OnLeaveLobby(string userId, string nickName);

    void OnRemoveFromLobby(string ownerId, string ownerName, string? removedUserId);

    void OnAddToLobby(string ownerId, string? addedUserId, string? addedUserName, int addedUserAvatar, int addedUserRating);

    void OnRecieveLobbyInfo(string ownerId, string? lobbyInfo, bool forJoin);

    void OnSelectLobbyTeam(string userId, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam);

    void OnSelectLobbyMap(string userId, int mapType);

    void OnSelectLobbyPrivateState(string userId, bool isPrivate);

    void OnUpdateLobbyMemberStatus(string userId, string? targetUserId, int status);

    void OnStartLobbyGame(string ownerId, string ownerName, int gameModeId, int levelId, string roomName, string region);
}
