using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Players;

// Friends, and the party the player is in.
public sealed partial class PlayerDataService
{
    public TeamLobby? CurrentTeamLobby { get; private set; }

    private static UserFriendsTable Friends => UserDBManager.userFriends;

    public FriendStatus GetFriendStatus(string? friendID) => Friends.GetFriendRecord(friendID, true)?.FriendStatus ?? FriendStatus.None;

    public bool TryAddFriend(string? friendID, string friendName, int friendAvaId)
    {
        if (Friends.IsFull)
        {
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellFull(localeService));
            return false;
        }

        if (string.IsNullOrWhiteSpace(friendID)
            || (GetFriendStatus(friendID) & (FriendStatus.WaitFriendConfirmation | FriendStatus.PlayerConfirmed)) != 0)
            return false;

        UpdateFriendData(friendID, FriendStatus.WaitFriendConfirmation, friendName, friendAvaId, true);
        chatService.InviteFriend(friendID);
        pushNotificationsService.SendMessageToUser(friendID, AwayNotices.FriendRequest, $"'{PlayerName}' has added you to his frinds, add him!");
        return true;
    }

    public void AddFriend(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (string.IsNullOrWhiteSpace(friendID))
            return;

        var previous = GetFriendStatus(friendID);
        if (Friends.AddItem(friendID, status, friendName, friendAvaId, autoSave, extraDataAction))
            TellFriendChange(friendID, FriendUpdateType.Add, FriendStatus.None);
        else
            TellFriendChange(friendID, FriendUpdateType.Update, previous);

        foreach (var request in Friends.OldRequests.ToArray())
            RemoveFriend(request.friendID);
    }

    public void RemoveFriend(string? friendID)
    {
        var previous = GetFriendStatus(friendID);
        if (Friends.RemoveItem(friendID))
            TellFriendChange(friendID!, FriendUpdateType.Remove, previous);
    }

    public void UpdateFriendData(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (Friends.GetFriendRecord(friendID, true) is not { } friend)
        {
            if (status != FriendStatus.None)
                AddFriend(friendID, status, friendName, friendAvaId, autoSave, extraDataAction);
            return;
        }

        if (status == FriendStatus.FriendRejected)
        {
            RemoveFriend(friendID);
            return;
        }

        var previous = friend.FriendStatus;
        friend.friendName = friendName;
        if (friendAvaId >= 0)
            friend.friendAvaId = friendAvaId;
        if (status != FriendStatus.None)
            friend.FriendStatus = status;
        if (autoSave)
            friend.Save();
        TellFriendChange(friend.friendID, FriendUpdateType.Update, previous);
    }

    public void CreateTeamLobby(string? friendId, string? friendName)
    {
        if (!PlayFabService.TryGetPlayFabId(out var myId))
            return;

        if (CurrentTeamLobby == null)
            EnterLobby(new TeamLobby(this, chatService, GameSettings.Instance.MaxPlayers / 2, myId, PlayerName, PlayerAvatarID, Rating));

        var lobby = CurrentTeamLobby!;
        if (string.IsNullOrEmpty(friendId) || lobby.FreeSpace <= 0)
            return;
        lobby.Invite(friendId);
        foreach (var member in lobby.GetLobbyMembers())
            chatService.InviteToLobby(member.UserId, lobby.LobbyOwner, friendId, friendName);
        Dispatch(NotificationType.OnMemberInviteToLobby, new NotificationParams(new object?[] { myId, PlayerName, friendName }));
        chatService.InviteToLobby(friendId, lobby.LobbyOwner, null, null);
    }

    public bool TryJoinTeamLobby(string lobbyData)
    {
        if (CurrentTeamLobby is { IsShared: true } || !PlayFabService.TryGetPlayFabId(out _)
            || TeamLobby.Deserialize(lobbyData, this, chatService) is not { } lobby)
            return false;

        if (CurrentTeamLobby is { } own)
        {
            // The player goes directly from one party to another, so friends see no change of status in between.
            DeleteTeamLobby(own, fromGameEnd: true);
            voiceService.Disconnect();
        }
        EnterLobby(lobby);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
        return true;
    }

    public bool UpdateTeamLobbyData(string lobbyData, string senderId)
    {
        if (CurrentTeamLobby is not { } before || before.LobbyOwner != senderId || !PlayFabService.TryGetPlayFabId(out _)
            || TeamLobby.Deserialize(lobbyData, this, chatService) is not { } lobby || lobby.LobbyID != before.LobbyID)
            return false;

        CurrentTeamLobby = lobby;
        lobby.GoOnFrom(before);
        var owner = new NotificationParams(new object[] { lobby.LobbyOwner, lobby.GetLobbyMember(lobby.LobbyOwner)?.UserName ?? "" });
        if (lobby.LobbyOwner != before.LobbyOwner)
            Dispatch(NotificationType.OnLobbyOwnerChanged, owner);
        if (lobby.WaitPlayersInRoom != before.WaitPlayersInRoom)
        {
            // In the match the player is in the team's voice room already, so don't leave that.
            if (!lobby.InGame)
                voiceService.Disconnect();
            if (lobby.WaitPlayersInRoom)
                Dispatch(NotificationType.OnLobbyGameStarted, owner);
            else
                Dispatch(NotificationType.OnLobbyGameCancel);
        }

        Dispatch(NotificationType.UpdateLobbyTeams);
        return true;
    }

    public void DeleteTeamLobby(TeamLobby? deletedLobby, bool fromGameEnd)
    {
        if (deletedLobby == null || deletedLobby != CurrentTeamLobby)
            return;

        chatService.UnsubscribeFromChannel(deletedLobby.LobbyID);
        chatService.RemovePublishMessageListener(deletedLobby.LobbyID, ChatHistory.Remember);
        CurrentTeamLobby = null;
        if (!fromGameEnd)
        {
            chatService.SetOnlineStatus(OnlineStatus.Online);
            // A removed member leaves the party's voice room, wherever the player is.
            voiceService.Disconnect();
        }
        Dispatch(NotificationType.TeamLobbyDeleted);
    }

    private void EnterLobby(TeamLobby lobby)
    {
        CurrentTeamLobby = lobby;
        chatService.SubscribeToChannel(lobby.LobbyID, lobby.ChatHistoryLength, true);
        chatService.SetOnlineStatus(OnlineStatus.InParty);
        Dispatch(NotificationType.UpdateLobbyTeams);
    }

    private void TellFriendChange(string friendId, FriendUpdateType type, FriendStatus previous) =>
        Dispatch(NotificationType.OnFriendsListUpdate, UpdateFriendsNotificationParams.Create(friendId, type, previous));
}
