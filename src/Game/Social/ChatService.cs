using Sixfold.Game.Core;
using Sixfold.Online;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IChatService"/>
/// <remarks>Not connected to anything yet: what is said here is heard by nobody, and the log tells so.</remarks>
[InjectionAlias(typeof(IChatService))]
public sealed class ChatService : Service, IChatService
{
    public bool IsConnected => false;

    public void Connect(Credentials authentication) => Refuse("connect");

    public void SubscribeToChannel(string channel, int historyLength, bool isPublic) => Refuse("join a channel");

    public void UnsubscribeFromChannel(string channel) => Refuse("leave a channel");

    public void SetOnlineStatus(int status) => Refuse("tell the player's status");

    public void InviteFriend(string userId) => Refuse("invite a friend");

    public void InviteToLobby(string userId, string lobbyOwnerId, string? invitedUserId, string? invitedUserName) => Refuse("invite to the party");

    private void Refuse(string what) => LogWarning("There is no chat yet to {0}.", what);
}
