using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Friends;

/// <inheritdoc cref="IFriendService"/>
[InjectionAlias(typeof(IFriendService))]
public sealed partial class FriendService : Service, IFriendService, IMatchEntrance
{
    private const float SecondsBeforePush = 2;

    [Inject] private readonly IChatService chat = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IPlayerDataService player = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly IPushNotificationsService pushNotifications = null!;
    [Inject] private readonly ILocaleService locale = null!;

    public override void Run()
    {
        base.Run();
        chat.Deliver(this);
        chat.OnFriendStatus += OnStatus;
        chat.OnFriendRenamed += (friend, name) => UpdateFriendData(friend, FriendStatus.None, name, -1, autoSave: true);
        chat.OnConnect += PushOnline;
        chat.OnConnect += AskAgain;
        chat.OnDisconnect += ForgetWhoIsOnline;
        Subscribe(NotificationType.PlayFabUpdateName, (_, _) => TellNewLook());
        Subscribe(NotificationType.OnAvatarChanged, (_, _) => TellNewLook());
    }

    public void InviteAway(UserFriendRecord friend)
    {
        friend.invitedInLobby = true;
        pushNotifications.SendMessageToUser(friend.friendID, AwayNotices.PartyInvitation, $"'{player.PlayerName}' has invited you to join lobby");
    }

    protected override void OnFrame()
    {
        // While the game starts over there is no profile.
        if (!UserDBManager.IsSettled || wantedGame.Until == 0)
            return;
        if (IsAsking && chat is { IsConnected: false, HasLostServer: false })
            wantedGame.Until = World.Clock.PatientNow + SecondsForAnswer;
        else if (World.Clock.PatientNow > wantedGame.Until)
            GiveUpGame();
    }

    /// <summary>A friend has come, gone or begun something else. Without a message the last one holds.</summary>
    private void OnStatus(string userId, int status, string? message)
    {
        if (UserDBManager.userFriends.GetFriendRecord(userId, true) is not { } friend)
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
            if (chat.TakeLetter(userId))
                AgreeOnFriendship(userId, friend.FriendStatus);
            parties.AskAgain(userId);
        }

        // He went, as a machine that falls asleep, before the invitation was there.
        if (status == OnlineStatus.Offline && before != OnlineStatus.Offline && parties.HasJustInvited(userId))
            InviteAway(friend);
        if (wantedGame.Friends is [var asked] && asked == userId && status != OnlineStatus.Playing)
            GiveUpGame();
        TellStatus(userId, status, before);
    }

    /// <summary>Each of the two may have missed what the other decided, so both tell how they see the friendship.</summary>
    private void AgreeOnFriendship(string user, FriendStatus status)
    {
        switch (status)
        {
            case FriendStatus.PlayerRejected:
                chat.RejectFriendInvite(user, RejectFriendType.None);
                RemoveFriend(user);
                break;
            case FriendStatus.FriendRejected:
                RemoveFriend(user);
                break;
            case FriendStatus.WaitFriendConfirmation:
                chat.InviteFriend(user, IsJoinGameDisabled);
                break;
            default:
                chat.UpdateFriendInfo(user, status);
                break;
        }
    }

    /// <summary>Tells friends the player's new name or picture. Friends who are away learn it when both are online again.</summary>
    private void TellNewLook()
    {
        foreach (var friend in UserDBManager.userFriends.Where(friend => friend.onlineStatus != OnlineStatus.Offline && friend.FriendStatus.HasFlag(FriendStatus.PlayerConfirmed)))
            chat.UpdateFriendInfo(friend.friendID, friend.FriendStatus);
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

    private void PushOnline() => StartRoutine(PushOnlineToFriends());

    private IEnumerator PushOnlineToFriends()
    {
        yield return Wait.Seconds(SecondsBeforePush);
        foreach (var friend in UserDBManager.userFriends.Where(friend => friend.FriendStatus.HasFlag(FriendStatus.FriendConfirmed)).ToList())
            pushNotifications.SendMessageToUser(friend.friendID, "Friend online", $"'{player.PlayerName}' is now online", waits: false);
    }
}
