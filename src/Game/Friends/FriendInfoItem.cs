using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Friends;

/// <summary>A row in a list of friends: who the friend is, what the friend does, and what can be done about it.</summary>
public sealed class FriendInfoItem : DIBehaviour
{
    private const float SecondsBetweenAnswers = 2;

    private static readonly FriendStatus[] friendSortOrder = [FriendStatus.WaitPlayerConfirmation, FriendStatus.WaitFriendConfirmation];
    private static readonly int[] onlineSortOrder = [OnlineStatus.InParty, OnlineStatus.Playing, OnlineStatus.Online, OnlineStatus.Offline];

    public Image? avaIcon;
    public Label? nameField, statusField;
    public Button? confirmButton, rejectButton, removeButton, menuButton;

    /// <summary>Show that a friend can be joined.</summary>
    public SceneObject? inGamePanel, inLobbyPanel;

    public Graphic? onlineIndicator;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IFriendService friends = null!;

    private UserFriendRecord friendRecord = null!;
    private Action<RectTransform, UserFriendRecord>? showPopup;
    private bool confirmed;

    /// <summary>The lowest first: friends who can be joined, then others who are online, then those who are away.</summary>
    public int OnlineSortIndex => IndexOf(onlineSortOrder, friendRecord.onlineStatus);

    /// <summary>The lowest first: requests that wait for an answer, then those sent, then friends.</summary>
    public int FriendStatusSortIndex => IndexOf(friendSortOrder, friendRecord.FriendStatus);

    /// <param name="friendRecord">Shared with the table of friends.</param>
    /// <param name="showPopupMethod">Opens the menu of a friend, beside its button.</param>
    public void InitItem(UserFriendRecord friendRecord, Action<RectTransform, UserFriendRecord>? showPopupMethod)
    {
        // A row in a hidden list hasn't come to life yet.
        if (!Started)
            App.Inject(this);
        (this.friendRecord, showPopup) = (friendRecord, showPopupMethod);
        var status = friendRecord.FriendStatus;
        confirmed = status is FriendStatus.FriendConfirmed or FriendStatus.PlayerConfirmed or FriendStatus.Confirmed;
        var isAsked = status == FriendStatus.WaitPlayerConfirmation;
        confirmButton.SafeGetSceneObject().SafeSetActive(isAsked);
        rejectButton.SafeGetSceneObject().SafeSetActive(isAsked);
        menuButton.SafeGetSceneObject().SafeSetActive(confirmed);
        removeButton.SafeGetSceneObject().SafeSetActive(!isAsked && !confirmed);

        nameField.Write(friendRecord.friendName);
        avaIcon?.Sprite = AvatarsData.Instance.GetAvatarById(friendRecord.friendAvaId).icon;
        if (isAsked)
            statusField.Write(localeService.GetString("ids_friend_in"));
        else if (status == FriendStatus.WaitFriendConfirmation)
            statusField.Write(localeService.GetString("ids_friend_out"));
        else if (status != FriendStatus.FriendRejected)
            statusField.Write("");
        UpdateOnlineStatus();
    }

    public void UpdateOnlineStatus()
    {
        var status = friendRecord.onlineStatus;
        inLobbyPanel.SafeSetActive(confirmed && status == OnlineStatus.InParty);
        inGamePanel.SafeSetActive(confirmed && status == OnlineStatus.Playing && !friendRecord.joinGameDisabled);
        onlineIndicator.SafeGetSceneObject().SafeSetActive(status != OnlineStatus.Offline);
        if (confirmed)
            statusField.Write(Describe(status));
    }

    public void OnComfirmClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (UserDBManager.userFriends.IsFull)
        {
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellFull(localeService));
            return;
        }

        Dispatch(NotificationType.ShowAlert, FriendAlerts.AskToConfirm(localeService, friends, friendRecord));
        StartButtonActiveInterval();
    }

    public void OnRejectClick() => OnRemoveClick();

    public void OnRemoveClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowAlert, FriendAlerts.AskToRemove(localeService, friends, friendRecord));
        StartButtonActiveInterval();
    }

    public void OnMenuClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (menuButton.Exists())
            showPopup?.Invoke((RectTransform)menuButton.Transform, friendRecord);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // Whether a friend is in the player's own party is part of the status shown.
        Subscribe(NotificationType.UpdateLobbyTeams, (_, _) => UpdateOnlineStatus());
        Subscribe(NotificationType.TeamLobbyDeleted, (_, _) => UpdateOnlineStatus());
    }

    protected override void OnEnable() => SetAnswerable(true);

    /// <summary>What isn't in the order comes behind it.</summary>
    private static int IndexOf<T>(T[] order, T value) => Array.IndexOf(order, value) is >= 0 and var index ? index : order.Length;

    private string Describe(int status) => status switch
    {
        OnlineStatus.Invisible => "Invisible",
        OnlineStatus.Online => localeService.GetString("ids_online"),
        OnlineStatus.Away => "Away",
        OnlineStatus.Busy => "Not disturb",
        // Whether a friend's own party has others in it isn't told.
        OnlineStatus.InParty => localeService.GetString(parties.Current?.GetLobbyMember(friendRecord.friendID) is null ? "ids_searchteam" : "ids_searchteam1"),
        OnlineStatus.Playing => localeService.GetString(friendRecord.joinGameDisabled ? "ids_ingame1" : "ids_ingame"),
        _ => localeService.GetString("ids_offline"),
    };

    private void StartButtonActiveInterval()
    {
        if (Owner.IsActiveInHierarchy)
            StartRoutine(PauseAnswers());
    }

    private IEnumerator PauseAnswers()
    {
        SetAnswerable(false);
        yield return Wait.Seconds(SecondsBetweenAnswers);
        SetAnswerable(true);
    }

    private void SetAnswerable(bool isPossible)
    {
        foreach (var button in (Button?[])[confirmButton, rejectButton, removeButton])
            button?.Interactable = isPossible;
    }
}
