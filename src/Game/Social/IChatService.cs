using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Online;

namespace Sixfold.Game.Social;

/// <summary>Channels, private lines and presence of friends. Ids are those of the player backend.</summary>
public interface IChatService : IService
{
    bool IsConnected { get; }

    /// <summary>When it last connected, on the clock of <see cref="Engine.Clock.RealNow"/>.</summary>
    double ConnectedTime { get; }

    void Connect(Credentials authentication);

    void SubscribeToChannel(string channel, int historyLength, bool isPublic);

    void UnsubscribeFromChannel(string channel);

    /// <param name="status">2 online, 5 in a party, 6 in a match; below 0 tells the last one again.</param>
    void SetOnlineStatus(int status);

    void InviteFriend(string userId);

    void ConfirmFriendInvite(string userId);

    /// <summary>Asks a friend for the way into his party.</summary>
    void JoinLobby(string userId);

    /// <summary>Asks a friend for the way into his match.</summary>
    void JoinFriendGame(string userId);

    /// <summary>With an invited player named, tells a member of the party about him; without, invites the user himself.</summary>
    void InviteToLobby(string userId, string lobbyOwnerId, string? invitedUserId, string? invitedUserName);

    void RemoveFromLobby(string userId, string removedUserId);

    void AddToLobby(string userId, string addedUserId, string addedUserName, int addedUserAva, int addedUserRating);

    /// <param name="forJoin">The receiver joins the party; otherwise he replaces his copy.</param>
    void SendLobbyInfo(string userId, TeamLobby? lobby, bool forJoin);

    void SelectLobbyTeam(string userId, string memberId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam);

    void SelectLobbyMap(string userId, int mapType);

    void SelectLobbyPrivateState(string userId, bool isPrivate);

    void UpdateLobbyMemberStatus(string userId, string targetUserId, int status);

    void StartLobbyGame(string userId);
}
