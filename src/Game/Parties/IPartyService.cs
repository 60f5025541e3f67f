using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Parties;

/// <summary>
/// The party that the player is in: this client's copy of it, invitations and requests to join, and the way back after a break of the
/// connection. Everybody else asks here, or tells what has happened.
/// </summary>
public interface IPartyService : IService
{
    /// <summary>Null while the player is in none.</summary>
    TeamLobby? Current { get; }

    /// <summary>
    /// The player is alone in the party, and expects nobody: no guest, and no member who has lost the connection. It ends when he leaves its page.
    /// </summary>
    bool IsForsaken { get; }

    /// <summary>The match that the party's owner has started, or that a friend has shown the way to. The player joins it as soon as he is in the lobby.</summary>
    SearchMatchData? NextMatch { get; set; }

    /// <summary>The party's page was open once. From then on it doesn't reset the map to a random one.</summary>
    bool IsMapKnown { get; set; }

    /// <summary>The player takes invitations into parties.</summary>
    bool LobbyInvitationsEnabled { get; set; }

    /// <summary>Opens a party, unless there is one, and invites a friend.</summary>
    /// <param name="friendId">Blank for nobody.</param>
    /// <param name="friendName">The friend's name.</param>
    void Open(string? friendId, string? friendName);

    /// <summary>Notes that the player has invited somebody, and tells the other members. The invitation itself is sent by the caller.</summary>
    void NoteInvitation(string friendId, string? friendName);

    /// <summary>The player has invited somebody a moment ago, who hasn't answered yet.</summary>
    bool HasJustInvited(string userId);

    /// <summary>Tells the other members the player's name, picture and rank. For a rank that has changed: names and pictures are told by themselves.</summary>
    void TellLook();

    /// <summary>The player has asked to be let into a party. Its page opens as soon as he is.</summary>
    bool IsAsking { get; }

    /// <summary>Somebody's line is back: if the player waits to be let in by him, he is asked again.</summary>
    void AskAgain(string memberId);

    /// <summary>Asks somebody to let the player into the party that he is in.</summary>
    /// <param name="memberId">He may be a stranger to the player.</param>
    /// <param name="inviter">Name of the one who leads to him. The player reads it when a stranger doesn't answer.</param>
    void Ask(string memberId, string? inviter = null);

    /// <param name="party">Nothing happens unless the player is in it.</param>
    /// <param name="fromGameEnd">The player goes on to a match or another party, so friends go on seeing him busy and he isn't taken out of any talk.</param>
    void Leave(TeamLobby? party, bool fromGameEnd);

    /// <summary>
    /// The player is out of the match that the party plays, by choice or by a broken connection. He stays a member unless the owner has
    /// removed him.
    /// </summary>
    void LeaveMatch();

    /// <summary>Shows the party's page, or leaves that to the lobby while the player is elsewhere.</summary>
    void ShowPage();

    /// <summary>Tells the player what somebody has sent or done, as soon as he can read it.</summary>
    /// <param name="sender">Whose next word of this kind takes the place of this one; the user himself when left out.</param>
    void Tell(FriendRecivedInfoType type, string userId, string nickName, int avatarId, string? sender = null);

    // Messages from other players. The first argument is the sender, whom the server vouches for; the other values may be anything.

    /// <param name="partyId">The party that the sender is in.</param>
    void OnInviteToLobby(
        string userId, string nickName, int avatarId, string? ownerId, bool fromJoin, string? invitedUserId, string? invitedUserName, string? partyId);

    /// <param name="partyId">The party that he belongs to, if he only wants to come back or hear how it stands.</param>
    /// <param name="talk">The name of its talk, as he knows it.</param>
    void OnJoinLobby(string userId, string nickName, int avatarId, int rating, string? partyId, string? talk);

    void OnLeaveLobby(string userId, string nickName);

    /// <param name="partyId">The party that the user is removed from. Blank when he only isn't let in.</param>
    /// <param name="term">That of the sender's copy.</param>
    void OnRemoveFromLobby(string userId, string nickName, string? removedUserId, string? partyId, int term);

    void OnAddToLobby(string ownerId, string? addedUserId, string? addedUserName, int addedUserAvatar, int addedUserRating);

    void OnRecieveLobbyInfo(string ownerId, string? lobbyInfo, bool forJoin);

    void OnSelectLobbyTeam(string userId, string? targetUserId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam);

    void OnSelectLobbyMap(string userId, int mapType);

    void OnSelectLobbyPrivateState(string userId, bool isPrivate);

    void OnUpdateLobbyMemberStatus(string userId, string? targetUserId, int status);

    void OnStartLobbyGame(string ownerId, string ownerName, int gameModeId, int levelId, string roomName, string region);
}
