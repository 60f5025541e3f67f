using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Tells in passing what friends do and ask.</summary>
public sealed partial class MainMenu
{
    /// <summary>Right after the connection every friend seems to come online.</summary>
    private const double SecondsOfArrival = 2;

    /// <summary>
    /// Seconds in which a second invitation from the same friend is ignored: it comes twice when the player seems to be away to the friend.
    /// </summary>
    private const double SecondsOfSameInvitation = 10;

    private (string Friend, double Until) toldInvitation = ("", 0);

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IChatService chatService = null!;
    [Inject] private readonly IFriendService friends = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly INetService netService = null!;

    private void SubscribeFriends()
    {
        Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) =>
        {
            if (sent is FriendNewsParams news)
                TellOfRequest(news.Type, news.FriendId, news.FriendName, news.AvatarId, news.Sender);
        });
        Subscribe(NotificationType.OnFriendOnlineStatus, (_, sent) =>
        {
            if (sent is FriendOnlineParams friend)
                TellOfStatus(friend.FriendId, friend.Now, friend.Before);
        });
    }

    private void TellOfRequest(FriendRecivedInfoType type, string id, string name, int avatar, string sender)
    {
        switch (type)
        {
            case FriendRecivedInfoType.InviteFriend:
                SendNotification(id, name, "ids_notification_friends_invite_body", avatar, "ids_notification_approve", () => friends.AcceptFriend(id, name, avatar),
                    () => UserDBManager.userFriends.GetFriendStatus(id) == FriendStatus.WaitPlayerConfirmation);
                break;
            case FriendRecivedInfoType.InviteFriendConfirm:
                SendNotification(id, name, "ids_notification_friends_invite_confirm_body", avatar);
                break;
            case FriendRecivedInfoType.MissedGame:
                SendNotification(id, name, "ids_notification_missed_game_body", avatar);
                break;
            case FriendRecivedInfoType.RemovedFromLobby:
                SendNotification(id, name, "ids_notification_removed_lobby_body", avatar);
                break;
            case FriendRecivedInfoType.RefusedByLobby:
                SendNotification(id, name, "ids_notification_refused_lobby_body", avatar);
                break;
            case FriendRecivedInfoType.LobbyIsOver:
                SendNotification(id, name, "ids_notification_lobby_over_body", avatar);
                break;
            case FriendRecivedInfoType.DeclinedLobby:
                SendNotification(id, name, "ids_notification_declined_lobby_body", avatar);
                break;
            // The party's own page shows who comes and goes.
            case FriendRecivedInfoType.JoinedLobby when !IsPartyRead:
                SendNotification(id, name, "ids_notification_joined_lobby_body", avatar);
                break;
            case FriendRecivedInfoType.LeftLobby when !IsPartyRead:
                SendNotification(id, name, "ids_notification_left_lobby_body", avatar);
                break;
            // The others wait until the leader starts a match.
            case FriendRecivedInfoType.HandedLobby when !IsPartyRead && parties.Current is { IsOwner: true }:
                SendNotification(id, name, "ids_notification_handed_lobby_body", avatar);
                break;
            case FriendRecivedInfoType.InviteLobby or FriendRecivedInfoType.MissedLobby when sender == toldInvitation.Friend && World.Clock.RealNow < toldInvitation.Until:
                break;
            case FriendRecivedInfoType.MissedLobby:
                SendNotification(id, name, "ids_notification_missed_lobby_body", avatar);
                break;
            case FriendRecivedInfoType.InviteLobby when parties.Current is not { IsShared: true }:
                toldInvitation = (sender, World.Clock.RealNow + SecondsOfSameInvitation);
                SendNotification(sender, name, "ids_notification_friends_invite_lobby_body", avatar, "ids_notification_join", () =>
                {
                    // The invitation is answered. If the friend sends another, even at once, it is a new one.
                    toldInvitation = default;
                    parties.Ask(id, name);
                    GoToLobby();
                }, () => parties.Current is not { IsShared: true });
                break;
        }
    }

    private void TellOfStatus(string id, int now, int before)
    {
        // The friend has left the party, so the next invitation is into another one.
        if (id == toldInvitation.Friend && now != OnlineStatus.InParty)
            toldInvitation = default;
        if (UserDBManager.userFriends.GetFriendRecord(id, true) is not { } friend || !friend.FriendStatus.HasFlag(FriendStatus.PlayerConfirmed))
            return;
        if (now == OnlineStatus.Online && before == OnlineStatus.Offline)
        {
            if (World.Clock.RealNow - chatService.ConnectedTime >= SecondsOfArrival)
                SendNotification(id, friend.friendName, "ids_notification_friend_online_body", friend.friendAvaId);
        }
        // A friend's status also arrives when the match opens or closes to others. Tell only that the friend has begun to play.
        else if (now == OnlineStatus.Playing && before != OnlineStatus.Playing && parties.Current?.TryGetLobbyMember(id, out _) != true)
        {
            SendNotification(id, friend.friendName, "ids_notification_friend_playing_body", friend.friendAvaId, friend.joinGameDisabled ? null : "ids_notification_join", () =>
            {
                if (friend.isCheater)
                    AskBeforeJoining(id);
                else
                    Join(id);
            }, () => UserDBManager.userFriends.GetFriendRecord(id, true) is { onlineStatus: OnlineStatus.Playing, joinGameDisabled: false });
        }
    }

    private void Join(string id)
    {
        friends.JoinFriendGame(id);
        GoToLobby();
    }

    /// <summary>A match that was about to load has taken everything out of sight.</summary>
    private void GoToLobby()
    {
        Dispatch(NotificationType.ClickMainMenuTab);
        if (lobby_character_container.Exists())
            World.StartRoutine(LobbyCharacterModelView.LoadLobbyCharacterModel(lobby_character_container));
    }

    private void AskBeforeJoining(string id) => Dispatch(
        NotificationType.ShowAlert, ShowAlertNotificationParams.Question(localeService, "ids_friends_join_title", "ids_friends_join_cheater", () => Join(id)));

    /// <param name="id">The friend's.</param>
    /// <param name="name">The name as the friend typed it.</param>
    /// <param name="body">Id of its text.</param>
    /// <param name="avatar">Id of the friend's picture.</param>
    /// <param name="button">Id of its text; null for a notice without one.</param>
    /// <param name="accepted">When the player clicks it.</param>
    /// <param name="isOpen">False once a click would come too late.</param>
    private void SendNotification(string id, string name, string body, int avatar, string? button = null, Action? accepted = null, Func<bool>? isOpen = null)
    {
        // The notice's button would take a new player away from the first walk.
        if (netService.IsUndisturbed || !UserDBManager.user.Current.isMetaTutorialFinished)
            return;
        Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
        {
            Sender = id,
            NotificationType = button is null ? NotificationDialogType.None : NotificationDialogType.Ok,
            Title = name,
            TitleAlignment = TextAlignment.MidlineLeft,
            Body = localeService.GetString(body),
            BodyAlignment = TextAlignment.MidlineLeft,
            PositiveButtonText = button is null ? "" : localeService.GetString(button),
            Icon = AvatarsData.Instance.GetAvatarById(avatar).icon,
            IsOpen = isOpen,
            CloseDelegate = (answer, _) =>
            {
                if (answer == NotificationCloseResult.Positive)
                    accepted?.Invoke();
            },
        });
    }
}
