using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Social;

// Each of two friends stores a view of the friendship; these messages bring the two views together.
public sealed partial class ChatService
{
    private const double SecondsForAnswer = 30;

    /// <summary>
    /// Those whose match the player wants to join, and until when an answer counts. No other answer takes the player anywhere.
    /// </summary>
    private (string[] Friends, double Until) wantedGame = ([], 0);

    /// <summary>Whose requests the player has been told of. Whoever takes his back and asks again only stands in the list.</summary>
    private readonly HashSet<string> toldOf = [];

    /// <summary>The match that the player is in, if others can be told the way there.</summary>
    private Room? OpenMatch => game_service.gameMode is TeamDeathmatchGameMode && Network.Client.CurrentRoom is { } room && IsOpenMatch(room) ? room : null;

    /// <summary>The player has gone on to something else meanwhile, and no longer needs to be told of the match that he wanted into.</summary>
    private bool IsElsewhere => netService.IsInMatch || netService.IsSearching;

    public void InviteFriend(string userId) => SendPrivate(ChatMessageType.InviteFriend, userId, _last_online_status, false, IsJoinGameDisabled);

    public void RejectFriendInvite(string userId, RejectFriendType reason) => SendPrivate(ChatMessageType.RejectFriendInvite, userId, reason);

    public void RejectFriendConfirm(string userId) => SendPrivate(ChatMessageType.RejectFriendConfirm, userId);

    public void ConfirmFriendInvite(string userId) => SendPrivate(ChatMessageType.ConfirmFriendInvite, userId);

    public void UpdateFriendInfo(string userId, FriendStatus friendStatus) => SendPrivate(ChatMessageType.UpdateFriendInfo, userId, friendStatus);

    public void JoinFriendGame(string userId) => JoinGameOf(userId);

    public void JoinPartyGame() =>
        JoinGameOf([.. parties.Current?.GetLobbyMembers().Select(static member => member.UserId).Where(static id => id != PlayFabService.OwnId) ?? []]);

    public void SendGameInfo(string userId)
    {
        if (OpenMatch is { } room)
            SendPrivate(
                ChatMessageType.FriendGameInfo, userId, (int)room.Mode!, room.Level, room.PlayerCount, room.MaxPlayers,
                GameModeManager.CurrentGameMode is { IsResultTold: false } mode ? (int)mode.GameTimeLeft : 0, room.Name, Network.Client.Region);
    }

    public void OnFriendInvite(string friendId, string nickName, int avaId, int onlineStatus, bool flag, bool joinGameDisabled)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return;
        var status = player_data_service.GetFriendStatus(friendId);
        if (status.IsWantedHere())
        {
            Befriend(friendId, status, nickName, avaId);
            ConfirmFriendInvite(friendId);
        }
        else if (status.HasFlag(FriendStatus.PlayerRejected))
        {
            RejectFriendInvite(friendId, RejectFriendType.None);
        }
        else if (status == FriendStatus.None && UserDBManager.userFriends.IsFull)
        {
            RejectFriendInvite(friendId, RejectFriendType.FriendsLimitExceeded);
        }
        else
        {
            if (status == FriendStatus.None && toldOf.Add(friendId))
                TellReceived(FriendRecivedInfoType.InviteFriend, friendId, nickName, avaId);
            player_data_service.UpdateFriendData(friendId, FriendStatus.WaitPlayerConfirmation, nickName, avaId, autoSave: true, friend =>
            {
                friend.onlineStatus = onlineStatus;
                friend.joinGameDisabled = joinGameDisabled;
            });
        }
    }

    public void OnFriendRejectInvite(string friendId, string nickName, int avaId, int reason)
    {
        if (player_data_service.GetFriendStatus(friendId) == FriendStatus.None)
            return;
        Save(friendId, FriendStatus.FriendRejected, nickName, avaId);
        RejectFriendConfirm(friendId);
    }

    public void OnRejectFriendConfirm(string friendId, string nickName, int avaId) => player_data_service.RemoveFriend(friendId);

    public void OnFriendConfirmInvite(string friendId, string nickName, int avaId)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return;
        var status = player_data_service.GetFriendStatus(friendId);
        if (status.IsWantedHere())
        {
            Befriend(friendId, status, nickName, avaId);
            // The friend has agreed, but doesn't know yet that this player has too.
            UpdateFriendInfo(friendId, FriendStatus.Confirmed);
        }
        else if (status.HasFlag(FriendStatus.PlayerRejected))
        {
            player_data_service.RemoveFriend(friendId);
        }
        else
        {
            TakeRequest(friendId, status, nickName, avaId);
        }
    }

    public void OnUpdateFriendInfo(string friendId, string nickName, int avaId, FriendStatus remoteStatus)
    {
        if (string.IsNullOrWhiteSpace(friendId) || remoteStatus == FriendStatus.None)
            return;
        var status = player_data_service.GetFriendStatus(friendId);
        if (status.HasFlag(FriendStatus.PlayerRejected))
        {
            RejectFriendInvite(friendId, RejectFriendType.None);
        }
        else if (status != FriendStatus.None)
        {
            Save(friendId, Agree(status, remoteStatus), nickName, avaId);
        }
        else if (remoteStatus == FriendStatus.Confirmed && TakeRequest(friendId, status, nickName, avaId))
        {
            // The sender claims that this player has asked for the friendship. It is taken as a request, or anybody could become a friend
            // that way.
            UpdateFriendInfo(friendId, FriendStatus.WaitPlayerConfirmation);
        }
    }

    public void OnJoinFriendGame(string friendId, string nickName, int avaId)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return;
        var status = player_data_service.GetFriendStatus(friendId);
        if (status.IsWantedHere())
        {
            Save(friendId, FriendStatus.Confirmed, nickName, avaId);
            StartRoutine(ShowWay(friendId));
        }
        else if (parties.Current?.GetLobbyMember(friendId) is not null)
        {
            StartRoutine(ShowWay(friendId));
        }
        else if (status == FriendStatus.None || status.HasFlag(FriendStatus.PlayerRejected))
        {
            Save(friendId, FriendStatus.PlayerRejected, nickName, avaId);
            RejectFriendInvite(friendId, RejectFriendType.None);
        }
        else if (status.HasFlag(FriendStatus.FriendRejected))
        {
            Save(friendId, FriendStatus.WaitFriendConfirmation, nickName, avaId);
            InviteFriend(friendId);
        }
        else if (!status.HasFlag(FriendStatus.WaitPlayerConfirmation))
        {
            StartRoutine(ShowWay(friendId));
        }
    }

    public void OnFriendGameInfo(
        string friendId, string nickName, int gameModeId, int levelId, int players, int maxPlayers, int timeLeft, string roomName, string region)
    {
        if (timeLeft <= 0 && !netService.IsInMatch && parties.Current is { IsOwner: true } party && party.GetLobbyMember(friendId) is not null)
            parties.LeaveMatch();
        if (!wantedGame.Friends.Contains(friendId) || World.Clock.RealNow > wantedGame.Until || !IsOpenMatch(gameModeId, levelId) || netService.IsInMatch)
            return;
        wantedGame = ([], 0);
        var beside = parties.Current?.IsOpponent(friendId) == true ? "" : friendId;
        if (players < maxPlayers && timeLeft >= GameSettings.Instance.CloseRoomTime)
            new SearchMatchData((GameModes)gameModeId, levelId) { RoomName = roomName, Region = region, Friend = beside }.Show();
        else
            TellNoWay(players < maxPlayers ? "ids_friends_join_notime" : "ids_friends_join_nospace");
    }

    private void JoinGameOf(params string[] users)
    {
        netService.StopSearch();
        if (!IsConnected)
        {
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, "ids_alert_check_internet_label", "ids_alert_check_internet_text"));
            return;
        }
        if (wantedGame.Until == 0 || !users.SequenceEqual(wantedGame.Friends))
        {
            wantedGame = (users, World.Clock.RealNow + SecondsForAnswer);
            foreach (var user in users)
                SendPrivate(ChatMessageType.JoinFriendGame, user);
        }
        TellAsking();
    }

    /// <summary>The answer may take as long as the others' match needs to begin.</summary>
    private void TellAsking() => Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
    {
        Sender = PlayFabService.OwnId,
        Title = locale_service.GetString("ids_friends_join_title"),
        TitleAlignment = TextAlignment.MidlineLeft,
        Body = locale_service.GetString("ids_search_match"),
        BodyAlignment = TextAlignment.MidlineLeft,
        IsOpen = () => wantedGame.Until > 0 && !IsElsewhere,
    });

    private void TellNoWay(string reason) =>
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, "ids_friends_join_title", reason, "ids_friends_tip"));

    /// <summary>No answer came: the friend's match has ended, or the friend's connection has.</summary>
    private void GiveUpGame()
    {
        var isOfParty = wantedGame.Friends.Any(id => parties.Current?.GetLobbyMember(id) is not null);
        wantedGame = ([], 0);
        if (IsElsewhere)
            return;
        // An owner who isn't in his party's match hears of its end from nobody.
        if (isOfParty)
            parties.LeaveMatch();
        TellNoWay("ids_friends_join_noway");
    }

    /// <inheritdoc cref="IsOpenMatch(int, int)"/>
    internal static bool IsOpenMatch(Room room) => !Network.Client.OfflineMode
        && room is { Mode: { } mode, Level: { } level } && IsOpenMatch((int)mode, level);

    /// <summary>Nobody is sent into a fight of another kind, where he would be alone.</summary>
    internal static bool IsOpenMatch(int mode, int level) =>
        (GameModes)mode == GameModes.Deathmatch && level >= 0 && Enum.IsDefined((SceneIds.TeamdeathMatchLevels)level);

    /// <returns>How the friendship stands here once the other's view is known; None changes nothing.</returns>
    private static FriendStatus Agree(FriendStatus here, FriendStatus there) => there switch
    {
        // The friend sees an open request from this player. That is true only if this player has asked or agreed.
        FriendStatus.WaitPlayerConfirmation when here.IsWantedHere() => FriendStatus.WaitFriendConfirmation,
        FriendStatus.Confirmed when here == FriendStatus.PlayerConfirmed => FriendStatus.Confirmed,
        _ => FriendStatus.None,
    };

    /// <summary>
    /// Friends hear of a match when it begins to load, and some ask for the way at once. They get the answer when the match runs.
    /// </summary>
    private IEnumerator ShowWay(string friendId)
    {
        var end = World.Clock.RealNow + SecondsForAnswer;
        while (_last_online_status == OnlineStatus.Playing && GameModeManager.CurrentGameMode is not { IsClockRunning: true } && World.Clock.RealNow < end)
            yield return null;
        SendGameInfo(friendId);
    }

    /// <summary>The sender counts this player as a friend. For this player it is a request that waits for an answer.</summary>
    /// <returns>False when the player's list of friends is full.</returns>
    private bool TakeRequest(string friendId, FriendStatus status, string nickName, int avaId)
    {
        if (status == FriendStatus.None && UserDBManager.userFriends.IsFull)
        {
            RejectFriendInvite(friendId, RejectFriendType.FriendsLimitExceeded);
            return false;
        }

        Save(friendId, FriendStatus.WaitPlayerConfirmation, nickName, avaId);
        return true;
    }

    /// <summary>
    /// Both have agreed. A player who was waiting for the friend's answer is told once, even if each had asked the other.
    /// </summary>
    private void Befriend(string friendId, FriendStatus status, string nickName, int avaId)
    {
        if (status.HasFlag(FriendStatus.WaitFriendConfirmation))
            TellReceived(FriendRecivedInfoType.InviteFriendConfirm, friendId, nickName, avaId);
        Save(friendId, FriendStatus.Confirmed, nickName, avaId);
    }

    private void Save(string friendId, FriendStatus status, string nickName, int avaId) =>
        player_data_service.UpdateFriendData(friendId, status, nickName, avaId, autoSave: true);

    private void TellReceived(FriendRecivedInfoType type, string friendId, string nickName, int avaId) =>
        Dispatch(NotificationType.OnFriendRecivedInfo, new FriendNewsParams(type, friendId, nickName, avaId));

    private void SendPrivate(ChatMessageType type, string userId, params object?[] data)
    {
        if (!string.IsNullOrWhiteSpace(userId))
            Send("", type, userId, null, data);
    }
}
