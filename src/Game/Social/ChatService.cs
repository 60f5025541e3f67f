using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Online;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IChatService"/>
/// <remarks>Not connected to anything yet: what is said here is heard by nobody, and the log tells so.</remarks>
[InjectionAlias(typeof(IChatService))]
public sealed class ChatService : Service, IChatService
{
    public bool IsConnected => false;

    public double ConnectedTime => 0;

    public void Connect(Credentials authentication) => Refuse("connect");

    public void SubscribeToChannel(string channel, int historyLength, bool isPublic) => Refuse("join a channel");

    public void UnsubscribeFromChannel(string channel) => Refuse("leave a channel");

    public void SetOnlineStatus(int status) => Refuse("tell the player's status");

    public void InviteFriend(string userId) => Refuse("invite a friend");

    public void ConfirmFriendInvite(string userId) => Refuse("confirm a friend");

    public void JoinLobby(string userId) => Refuse("join a party");

    public void JoinFriendGame(string userId) => Refuse("join a friend's match");

    public void InviteToLobby(string userId, string lobbyOwnerId, string? invitedUserId, string? invitedUserName) => Refuse("invite to the party");

    public void RemoveFromLobby(string userId, string removedUserId) => Refuse("remove a member of the party");

    public void AddToLobby(string userId, string addedUserId, string addedUserName, int addedUserAva, int addedUserRating) => Refuse("add a member to the party");

    public void SendLobbyInfo(string userId, TeamLobby? lobby, bool forJoin) => Refuse("send the party's state");

    public void SelectLobbyTeam(string userId, string memberId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam) => Refuse("tell a choice of team");

    public void SelectLobbyMap(string userId, int mapType) => Refuse("tell the party's map");

    public void SelectLobbyPrivateState(string userId, bool isPrivate) => Refuse("tell whether the party is private");

    public void UpdateLobbyMemberStatus(string userId, string targetUserId, int status) => Refuse("tell a member's status");

    public void StartLobbyGame(string userId) => Refuse("call the party to its match");

    private void Refuse(string what) => LogWarning("There is no chat yet to {0}.", what);
}
