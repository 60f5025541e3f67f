using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;

namespace Sixfold.Game.Social;

// What is said to the members of a party.
public sealed partial class ChatService
{
    public bool LobbyInvitationsEnabled { get; set; } = true;

    public bool CanBeInvitedToLobby(string userId) => LobbyInvitationsEnabled;

    public void InviteToLobby(string userId, string lobbyOwnerId, string? invitedUserId, string? invitedUserName) =>
        InviteToLobby_Internal(userId, lobbyOwnerId, false, invitedUserId, invitedUserName);

    public void JoinLobby(string lobbyOwnerId) => parties.Ask(lobbyOwnerId);

    public void LeaveLobby(string ownerId) => SendPrivate(ChatMessageType.LeaveLobby, ownerId);

    public void RemoveFromLobby(string userId, string removedUserId, string partyId) =>
        SendPrivate(ChatMessageType.RemoveFromLobby, userId, removedUserId, partyId, parties.Current?.Term ?? 0);

    public void AddToLobby(string userId, string addedUserId, string addedUserName, int addedUserAva, int addedUserRating) =>
        SendPrivate(ChatMessageType.AddToLobby, userId, addedUserId, addedUserName, addedUserAva, addedUserRating);

    public void SendLobbyInfo(string userId, TeamLobby? lobby, bool forJoin)
    {
        if (lobby is not null)
            SendPrivate(ChatMessageType.SendLobbyInfo, userId, lobby.SerializeToBase64(), forJoin);
    }

    public void SelectLobbyTeam(string userId, string memberId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam) =>
        SendPrivate(ChatMessageType.SelectLobbyTeam, userId, memberId, selectedTeam, forcedTeam);

    public void SelectLobbyMap(string userId, int mapType) => SendPrivate(ChatMessageType.SelectLobbyMap, userId, mapType);

    public void SelectLobbyPrivateState(string userId, bool isPrivate) => SendPrivate(ChatMessageType.SelectLobbyPrivateState, userId, isPrivate);

    public void UpdateLobbyMemberStatus(string userId, string targetUserId, int status) =>
        SendPrivate(ChatMessageType.UpdateLobbyMemberStatus, userId, targetUserId, status);

    public void StartLobbyGame(string userId)
    {
        if (OpenMatch is { } room)
            SendPrivate(ChatMessageType.StartLobbyGame, userId, (int)room.Mode!, room.Level, room.Name, Network.Client.Region);
    }

    /// <param name="userId">The player who gets the message.</param>
    /// <param name="lobbyOwnerId">The owner of the party that it is about.</param>
    /// <param name="afterJoin">The receiver had asked a member to join, and is shown the way to the owner.</param>
    /// <param name="invitedUserId">Another invited player, whom the receiver is told about.</param>
    /// <param name="invitedUserName">The name of that other player.</param>
    internal void InviteToLobby_Internal(string userId, string lobbyOwnerId, bool afterJoin, string? invitedUserId, string? invitedUserName) =>
        SendPrivate(ChatMessageType.InviteToLobby, userId, lobbyOwnerId, afterJoin ? "1" : null, invitedUserId, invitedUserName, parties.Current?.LobbyID);

    /// <summary>A party's chat goes by the party's id in this program, and on the server by the name of its talk, which only members hear.</summary>
    private string NameOnServer(string channel) => parties.Current is { } party && party.LobbyID == channel ? party.Talk : channel;

    /// <summary>Null where nobody listens: anyone may enter the channel that has the party's id, and members only see there who else is.</summary>
    private string? NameHere(string channel) => parties.Current switch
    {
        { } party when party.Talk == channel => party.LobbyID,
        { } party when party.LobbyID == channel => null,
        _ => channel,
    };
}
