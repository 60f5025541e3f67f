using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Social;

// Online status: the player's is sent to friends, and theirs is received.
public sealed partial class ChatService
{
    private const float SecondsBeforePush = 2;

    /// <summary>What friends were told last of <see cref="IsJoinGameDisabled"/>.</summary>
    private bool isClosedTold;

    /// <summary>Friends whose status the player wants to hear or no longer wants to hear, as far as the server hasn't been told.</summary>
    private Dictionary<string, FriendUpdateType> friendsNeedUpdate = [];

    private string StatusMessage => $"0:{(IsJoinGameDisabled ? 1 : 0)}:";

    /// <summary>The player is in a match that friends can't join.</summary>
    private bool IsJoinGameDisabled =>
        _last_online_status == OnlineStatus.Playing && Network.Client.CurrentRoom is { } room
        && (!IsOpenMatch(room) || player_data_service.CurrentTeamLobby is { IsPrivate: true } or { WaitPlayersInRoom: true } || IsTooLateToJoin);

    /// <summary>Too little time is left to join, by the same limit as <see cref="OnFriendGameInfo"/> has.</summary>
    private static bool IsTooLateToJoin =>
        GameModeManager.CurrentGameMode is { IsClockRunning: true } mode && (int)mode.GameTimeLeft < GameSettings.Instance.CloseRoomTime;

    public override void Run()
    {
        base.Run();
        UserDBManager.ProfileReplaced += WatchAllFriends;
        Subscribe(NotificationType.OnFriendsListUpdate, (_, sent) =>
        {
            if (sent is UpdateFriendsNotificationParams { UpdateType: FriendUpdateType.Add or FriendUpdateType.Remove } change)
                friendsNeedUpdate[change.FriendID] = change.UpdateType;
        });
        Subscribe(NotificationType.PlayFabUpdateName, (_, _) => TellNewLook());
        Subscribe(NotificationType.OnAvatarChanged, (_, _) => TellNewLook());
    }

    /// <summary>Tells friends the player's new name or picture. Friends who are away learn it when both are online again.</summary>
    private void TellNewLook()
    {
        foreach (var friend in UserDBManager.userFriends.Where(friend => friend.onlineStatus != OnlineStatus.Offline && friend.FriendStatus.HasFlag(FriendStatus.PlayerConfirmed)))
            UpdateFriendInfo(friend.friendID, friend.FriendStatus);
    }

    private void WatchAllFriends() => friendsNeedUpdate = UserDBManager.userFriends
        .Where(friend => friend.FriendStatus != FriendStatus.None && !friend.FriendStatus.HasFlag(FriendStatus.FriendRejected))
        .ToDictionary(friend => friend.friendID, _ => FriendUpdateType.Add);

    /// <summary>A match also closes to friends when its time runs low. No event tells that, so it is looked for here.</summary>
    private void TellOfWay()
    {
        if (IsConnected && IsJoinGameDisabled != isClosedTold)
            SetOnlineStatus(-1);
    }

    private void TellFriendChanges()
    {
        if (friendsNeedUpdate.Count == 0)
            return;
        var changes = friendsNeedUpdate.ToLookup(change => change.Value, change => change.Key);
        friendsNeedUpdate.Clear();
        if (changes.Contains(FriendUpdateType.Add))
            chatClient.AddFriends(changes[FriendUpdateType.Add]);
        if (changes.Contains(FriendUpdateType.Remove))
            chatClient.RemoveFriends(changes[FriendUpdateType.Remove]);
    }

    /// <param name="message">Null keeps the friend's last message.</param>
    private void OnFriendStatus(string user, int status, string? message)
    {
        if (UserDBManager.userFriends.GetFriendRecord(user, true) is not { } friend)
            return;
        var fields = new ChatMessageReader(message);
        if (fields.Int(out _) && fields.Int(out var disabled))
            friend.joinGameDisabled = disabled == 1;
        var before = friend.onlineStatus;
        friend.onlineStatus = status;
        if (status != OnlineStatus.Offline && before == OnlineStatus.Offline)
        {
            // The friend is online and has found the invitations, so new ones may be sent the next time the friend is away.
            friend.invitedInGame = friend.invitedInLobby = false;
            // Somebody may come and go all the time, to be answered.
            if (chatClient.TakeLetter(user))
                AgreeOnFriendship(user, friend.FriendStatus);
        }

        if (wantedGame.Friends is [var asked] && asked == user && status != OnlineStatus.Playing)
            GiveUpGame();
        TellStatus(user, status, before);
    }

    /// <summary>Each of the two may have missed what the other decided, so both tell how they see the friendship.</summary>
    private void AgreeOnFriendship(string user, FriendStatus status)
    {
        switch (status)
        {
            case FriendStatus.PlayerRejected:
                RejectFriendInvite(user, RejectFriendType.None);
                player_data_service.RemoveFriend(user);
                break;
            case FriendStatus.FriendRejected:
                player_data_service.RemoveFriend(user);
                break;
            case FriendStatus.WaitFriendConfirmation:
                InviteFriend(user);
                break;
            default:
                UpdateFriendInfo(user, status);
                break;
        }
    }

    /// <summary>Without a connection no friend is shown as online. Once it is back, every friend's status arrives anew.</summary>
    private void ForgetWhoIsOnline()
    {
        foreach (var friend in UserDBManager.userFriends.Where(friend => friend.onlineStatus != OnlineStatus.Offline).ToList())
        {
            var before = friend.onlineStatus;
            friend.onlineStatus = OnlineStatus.Offline;
            TellStatus(friend.friendID, OnlineStatus.Offline, before);
        }
    }

    private void TellStatus(string user, int now, int before) => Dispatch(NotificationType.OnFriendOnlineStatus, new FriendOnlineParams(user, now, before));

    private IEnumerator PushOnlineToFriends()
    {
        yield return Wait.Seconds(SecondsBeforePush);
        foreach (var friend in UserDBManager.userFriends.Where(friend => friend.FriendStatus.HasFlag(FriendStatus.FriendConfirmed)).ToList())
            push_notifications_service.SendMessageToUser(friend.friendID, "Friend online", $"'{player_data_service.PlayerName}' is now online", waits: false);
    }
}
