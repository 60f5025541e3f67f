using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Friends;

// The way into a friend's match, or the party's: the player asks for it, and shows it to those who ask him.
public sealed partial class FriendService
{
    private const double SecondsForAnswer = 30;

    /// <summary>
    /// Those whose match the player wants to join, the party with others that he was in then, whether it is that party's match, and until when an answer
    /// counts. No other answer takes the player anywhere.
    /// </summary>
    private (string[] Friends, string? Party, bool IsPartys, double Until) wantedGame = ([], null, false, 0);

    public bool IsJoinGameDisabled =>
        chat.LastOnlineStatus == OnlineStatus.Playing && Network.Client.CurrentRoom is { } room
        && (!room.IsOpenMatch || parties.Current is { IsPrivate: true } or { WaitPlayersInRoom: true } || IsTooLateToJoin);

    /// <summary>Too little time is left to join, by the same limit as <see cref="OnFriendGameInfo"/> has.</summary>
    private static bool IsTooLateToJoin =>
        GameModeManager.CurrentGameMode is { IsClockRunning: true } mode && (int)mode.GameTimeLeft < GameSettings.Instance.CloseRoomTime;

    /// <summary>The player has gone on to something else meanwhile, and no longer needs to be told of the match that he wanted into.</summary>
    private bool IsElsewhere => netService.IsInMatch || netService.IsSearching || HasOtherParty;

    /// <summary>The player has come into a party, or left the one whose match he wanted into: the answer doesn't take him away from there.</summary>
    private bool HasOtherParty => (wantedGame.IsPartys || parties.Current is { IsShared: true }) && parties.Current?.LobbyID != wantedGame.Party;

    public bool IsAsking => wantedGame.Until > 0 && !IsElsewhere;

    public void JoinFriendGame(string userId) => JoinGameOf([userId], isPartys: false);

    public void JoinPartyGame() =>
        JoinGameOf([.. parties.Current?.GetLobbyMembers().Select(static member => member.UserId).Where(static id => id != PlayFabService.OwnId) ?? []], isPartys: true);

    public void OnJoinFriendGame(string friendId, string nickName, int avaId)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return;
        var status = Friends.GetFriendStatus(friendId);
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
            chat.RejectFriendInvite(friendId, RejectFriendType.None);
        }
        else if (status.HasFlag(FriendStatus.FriendRejected))
        {
            Save(friendId, FriendStatus.WaitFriendConfirmation, nickName, avaId);
            chat.InviteFriend(friendId, IsJoinGameDisabled);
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
        if (!wantedGame.Friends.Contains(friendId) || World.Clock.PatientNow > wantedGame.Until || !MatchRoom.IsOpenKind(gameModeId, levelId))
            return;
        var isElsewhere = IsElsewhere;
        wantedGame = ([], null, false, 0);
        if (isElsewhere)
            return;
        var beside = parties.Current?.IsOpponent(friendId) == true ? "" : friendId;
        var match = new SearchMatchData((GameModes)gameModeId, levelId) { RoomName = roomName, Region = region, Friend = beside };
        if (players >= maxPlayers || timeLeft < GameSettings.Instance.CloseRoomTime)
            TellNoWay(players < maxPlayers ? "ids_friends_join_notime" : "ids_friends_join_nospace");
        else if (SceneIds.KeepsProgressToItsEnd(World.ActiveScene.Name))
            // From the range, too, the way leads through the lobby.
            parties.NextMatch = match;
        else
            match.Show();
    }

    private void JoinGameOf(string[] users, bool isPartys)
    {
        // Not StopSearch: loading the lobby anew would close what the friend's answer opens. Whoever offers the way shows the lobby again.
        if (netService.IsSearching)
            netService.CancelSearching();
        if (!chat.IsConnected)
        {
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale, "ids_alert_check_internet_label", "ids_alert_check_internet_text"));
            return;
        }
        if (wantedGame.Until == 0 || HasOtherParty || !users.SequenceEqual(wantedGame.Friends))
        {
            wantedGame = (users, parties.Current is { IsShared: true } party ? party.LobbyID : null, isPartys, World.Clock.PatientNow + SecondsForAnswer);
            AskForWay();
        }
        TellAsking();
    }

    private void AskForWay()
    {
        foreach (var user in wantedGame.Friends)
            chat.JoinFriendGame(user);
    }

    /// <summary>What was asked before the line broke may not have arrived, as on a machine that has slept.</summary>
    private void AskAgain()
    {
        if (IsAsking)
            AskForWay();
    }

    /// <summary>The answer may take as long as the others' match needs to begin.</summary>
    private void TellAsking() =>
        Dispatch(NotificationType.ShowNotification, ShowNotificationParams.Waiting(locale, "ids_friends_join_title", "ids_search_match", () => IsAsking));

    private void TellNoWay(string reason) =>
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale, "ids_friends_join_title", reason, "ids_friends_tip"));

    /// <summary>No answer came: the friend's match has ended, or the friend's connection has.</summary>
    private void GiveUpGame()
    {
        var (isOfParty, isElsewhere) = (wantedGame.Friends.Any(id => parties.Current?.GetLobbyMember(id) is not null), IsElsewhere);
        wantedGame = ([], null, false, 0);
        if (isElsewhere)
            return;
        // An owner who isn't in his party's match hears of its end from nobody.
        if (isOfParty)
            parties.LeaveMatch();
        TellNoWay("ids_friends_join_noway");
    }

    /// <summary>
    /// Friends hear of a match when it begins to load, and some ask for the way at once. They get the answer when the match runs.
    /// </summary>
    private IEnumerator ShowWay(string friendId)
    {
        var end = World.Clock.PatientNow + SecondsForAnswer;
        while (chat.LastOnlineStatus == OnlineStatus.Playing && GameModeManager.CurrentGameMode is not { IsClockRunning: true } && World.Clock.PatientNow < end)
            yield return null;
        chat.SendGameInfo(friendId);
    }
}
