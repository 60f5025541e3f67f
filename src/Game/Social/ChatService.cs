using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Online;

namespace Sixfold.Game.Social;

/// <summary>Doesn't connect yet: what would go to others is logged and dropped.</summary>
[InjectionAlias(typeof(IChatService))]
public sealed class ChatService : Service, IChatService
{
    public void Connect(Credentials authentication) => Drop(nameof(Connect));

    public void SubscribeToChannel(string channel, int historyLength, bool isPublic) => Drop(nameof(SubscribeToChannel));

    public void UnsubscribeFromChannel(string channel) => Drop(nameof(UnsubscribeFromChannel));

    public void SetOnlineStatus(int status) => Drop(nameof(SetOnlineStatus));

    public void InviteFriend(string userId) => Drop(nameof(InviteFriend));

    public void InviteToLobby(string userId, string lobbyOwnerId, string? invitedUserId, string? invitedUserName) => Drop(nameof(InviteToLobby));

    public void RemoveFromLobby(string userId, string removedUserId) => Drop(nameof(RemoveFromLobby));

    public void AddToLobby(string userId, string addedUserId, string addedUserName, int addedUserAva, int addedUserRating) => Drop(nameof(AddToLobby));

    public void SendLobbyInfo(string userId, TeamLobby? lobby, bool forJoin) => Drop(nameof(SendLobbyInfo));

    public void SelectLobbyTeam(string userId, string memberId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam) => Drop(nameof(SelectLobbyTeam));

    public void SelectLobbyMap(string userId, int mapType) => Drop(nameof(SelectLobbyMap));

    public void SelectLobbyPrivateState(string userId, bool isPrivate) => Drop(nameof(SelectLobbyPrivateState));

    public void UpdateLobbyMemberStatus(string userId, string targetUserId, int status) => Drop(nameof(UpdateLobbyMemberStatus));

    public void StartLobbyGame(string userId) => Drop(nameof(StartLobbyGame));

    private void Drop(string request) => LogWarning("There is no chat yet: {0} is dropped.", request);
}
