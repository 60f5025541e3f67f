using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Friends;

/// <summary>What can be done with a friend at this moment.</summary>
public sealed class FriendItemPopup : PopupController
{
    public Button? removeButton, playButton, lobbyButton, joinLobbyButton, goToPlayButton;
    public Label? lobbyButtonText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IChatService chatService = null!;
    [Inject] private readonly IFriendService friends = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IPushNotificationsService pushNotificationsService = null!;

    private UserFriendRecord friendRecord = null!;

    /// <param name="friendRecord">Shared with the table of friends.</param>
    /// <param name="pivotPosition">Where the popup stands against its anchor.</param>
    /// <param name="isDestroyAfterHide">The popup is destroyed when it hides.</param>
    /// <param name="offset">Distance from its anchor.</param>
    public void Init(UserFriendRecord friendRecord, PivotPosition pivotPosition, bool isDestroyAfterHide, float offset)
    {
        this.offset = offset;
        this.friendRecord = friendRecord;
        InitPopup(pivotPosition, isDestroyAfterHide);
        OfferChoices();
        // No party starts for a friend who is away.
        var startsParty = parties.Current is null && friendRecord.onlineStatus != OnlineStatus.Offline;
        lobbyButtonText.Write(localeService.GetString(startsParty ? "ids_invite_lobby1" : "ids_invite_lobby"));
    }

    /// <summary>Waits a frame, so that the touch that closes the popup still reaches the button it was meant for.</summary>
    public override void Hide() => CallLater(base.Hide, 0);

    /// <summary>Does nothing, unlike other popups: the press may begin on one of this popup's own buttons.</summary>
    public override void OnFingerDown(Finger finger) { }

    public void OnRemoveClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowAlert, FriendAlerts.AskToRemove(localeService, friends, friendRecord));
        Hide();
    }

    public void OnPlayClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (friendRecord.onlineStatus != OnlineStatus.Playing)
            return;
        friends.JoinFriendGame(friendRecord.friendID);
        Hide();
    }

    public void OnLobbyClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (friendRecord.onlineStatus is OnlineStatus.Online or OnlineStatus.InParty)
            InviteOnline();
        else if (friendRecord is { onlineStatus: OnlineStatus.Offline, invitedInLobby: false })
            InviteOffline();
    }

    public void OnGoToPlayClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (friendRecord is not { onlineStatus: OnlineStatus.Offline, invitedInGame: false })
            return;
        friendRecord.invitedInGame = true;
        TellSent();
        pushNotificationsService.SendMessageToUser(friendRecord.friendID, AwayNotices.GameInvitation, $"'{playerDataService.PlayerName}' has invited you to play");
    }

    public void OnJoinLobbyClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (friendRecord.onlineStatus != OnlineStatus.InParty)
            return;
        if (parties.Current is not { IsShared: true })
            parties.Ask(friendRecord.friendID);
        Hide();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnFriendOnlineStatus, (_, sent) =>
        {
            if (sent is FriendOnlineParams friend && friend.FriendId == friendRecord?.friendID)
                OfferChoices();
        });
    }

    private void OfferChoices()
    {
        var status = friendRecord.onlineStatus;
        var party = parties.Current;
        // A friend shown as in a party may be alone in it, and can then be invited.
        var isCallable = status is OnlineStatus.Online or OnlineStatus.Offline || (status == OnlineStatus.InParty && party is not null && party.GetLobbyMember(friendRecord.friendID) is null);
        Offer(playButton, status == OnlineStatus.Playing && !friendRecord.joinGameDisabled);
        Offer(lobbyButton, isCallable && party is not { FreeSpace: <= 0 }, status != OnlineStatus.Offline || !friendRecord.invitedInLobby);
        Offer(goToPlayButton, status == OnlineStatus.Offline, !friendRecord.invitedInGame);
        Offer(joinLobbyButton, status == OnlineStatus.InParty && party is not { IsShared: true });
    }

    /// <summary>After the popup is shown, no button moves below the pointer: one that has become impossible is only greyed out.</summary>
    private void Offer(Button? button, bool isOffered, bool isPossible = true)
    {
        if (!button.Exists())
            return;
        if (!IsShown)
            button.Owner.SetActive(isOffered);
        button.Interactable = isOffered && isPossible;
    }

    /// <summary>Tells the player that the invitation was sent: nothing else shows it when the friend is away.</summary>
    private void TellSent() => Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
    {
        Title = friendRecord.friendName,
        TitleAlignment = TextAlignment.MidlineLeft,
        Body = localeService.GetString("ids_notification_invited_body"),
        BodyAlignment = TextAlignment.MidlineLeft,
        Icon = AvatarsData.Instance.GetAvatarById(friendRecord.friendAvaId).icon,
    });

    private void InviteOnline()
    {
        if (parties.Current is null)
        {
            parties.Open(null, null);
            // The party's chat tells who was invited.
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
        }
        parties.Open(friendRecord.friendID, friendRecord.friendName);
        Hide();
    }

    /// <summary>The friend is away, and finds the invitation at the next start.</summary>
    private void InviteOffline()
    {
        friends.InviteAway(friendRecord);
        TellSent();
        if (!PlayFabService.TryGetPlayFabId(out var ownId))
        {
            App.LogError("OnLobbyClick: playfabId is empty");
            return;
        }

        if (parties.Current is not { } party)
            return;
        parties.NoteInvitation(friendRecord.friendID, friendRecord.friendName);
        chatService.InviteToLobby(friendRecord.friendID, party, friendRecord.friendID, friendRecord.friendName);
    }
}
