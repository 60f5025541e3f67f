using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Friends;

/// <summary>Finds a player by name, and asks for friendship.</summary>
public sealed class SearchFriendDialog : BaseViewController
{
    public TextInput? enterField;

    /// <summary>Asks the player who was found; hidden for friends and the player himself.</summary>
    public Button? applyButton;

    /// <summary>The search's result, shown in one of the next two.</summary>
    public SceneObject? playerPanel;

    public SceneObject? foundPanel, notFoundPanel;
    public Image? playerAvatar;
    public Label? playerName1, playerName2, playerStatusField;
    public SceneObject? loader;

    /// <summary>Says what is wrong with the name.</summary>
    public Label? infoField;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IFriendService friends = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private string searchName = "";
    private AccountInfo? currentAccountInfo;

    /// <summary>
    /// The player searched by Enter or the button, and may go on typing. A player who only left the field is on the way elsewhere.
    /// </summary>
    private bool writesOn;

    /// <summary>A search is just beginning, and the field may be losing the focus at this moment.</summary>
    private bool isAsking;

    private int AvatarId => AvatarsData.IdOf(currentAccountInfo?.AvatarUrl);

    public void OnApplyNameClick()
    {
        UISoundType.DefaultButtonClick.Play();
        writesOn = true;
        // The next Enter means whoever is found.
        World.Module<PointerModule>().Focus(null);
        Search(enterField?.Text ?? "");
    }

    /// <summary>Asks the player who was found.</summary>
    public override void OnEnter()
    {
        if (playerPanel is { IsActive: true } && applyButton is { Owner.IsActive: true })
            OnAddFriendClick();
    }

    public void OnEndEdit(string text) => Search(text);

    public void OnSelectField(string text)
    {
        if (string.IsNullOrWhiteSpace(text) || currentAccountInfo is not null)
            enterField?.SetWithoutEvent("");
    }

    public void OnAddFriendClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (currentAccountInfo is not { } found || !friends.TryAddFriend(found.PlayerId, found.DisplayName ?? "", AvatarId))
            return;
        Dispatch(NotificationType.ShowAlert, FriendAlerts.TellSent(localeService));
        ShowStatus(FriendStatus.WaitFriendConfirmation);
    }

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseAndShowOthers();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        playerPanel.SafeSetActive(false);
        loader.SafeSetActive(false);
        infoField.Write("");
        enterField?.OnChange.Add(_ => infoField.Write(""));
        enterField?.OnSubmit.Add(_ => writesOn = true);
        GiveWayToParty(OnCloseClick);
        Subscribe(NotificationType.OnFriendsListUpdate, (_, sent) =>
        {
            if (currentAccountInfo is { } found && sent is UpdateFriendsNotificationParams change && change.FriendID == found.PlayerId)
                ShowStatus(UserDBManager.userFriends.GetFriendStatus(found.PlayerId));
        });
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        WriteName();
    }

    private void WriteName()
    {
        enterField?.StartEditing();
        enterField?.SelectAll();
    }

    private void Search(string text)
    {
        isAsking = true;
        Ask(text);
        isAsking = false;
    }

    private void Ask(string text)
    {
        // Whoever only leaves the empty field, to close the dialog or to use the last result, searches nobody. A press on the button has
        // perhaps found somebody before its click arrives.
        var name = text.Trim();
        if ((name.Length == 0 && (currentAccountInfo is not null || !writesOn)) || !CheckName(name))
            return;
        loader.SafeSetActive(true);
        playFabService.GetAccountInfoByNickname(name, found =>
        {
            if (!this.Exists() || name != searchName)
                return;
            // The name may be the player's own, written with other capitals.
            var isOwn = found is not null && found.PlayerId == playFabService.PlayFabId;
            if (!isOwn && (found is not null || playFabService.IsOnline))
            {
                OnGetAccountInfo(found);
                return;
            }

            // Without a server nobody knows whether the name exists.
            Refuse(isOwn ? "ids_searchfriend_my_name" : "ids_alert_check_internet_text");
        });
    }

    /// <summary>Selects the name that found nobody, so that the next letter replaces it.</summary>
    private void WriteAnother()
    {
        if (writesOn && isAsking)
            CallLater(WriteName, 0);
        else if (writesOn)
            WriteName();
        writesOn = false;
    }

    private bool CheckName(string name)
    {
        searchName = "";
        infoField.Write("");
        if (name.Length == 0)
            Refuse("ids_wrong_name_empty");
        else if (name == playerDataService.PlayerName)
            Refuse("ids_searchfriend_my_name");
        else
            searchName = name;
        return searchName.Length > 0;
    }

    /// <summary>Shows what was wrong in place of the last result.</summary>
    private void Refuse(string complaint)
    {
        currentAccountInfo = null;
        loader.SafeSetActive(false);
        playerPanel.SafeSetActive(false);
        infoField.Write(localeService.GetString(complaint));
        WriteAnother();
    }

    /// <param name="found">Null when no player has this name, or when the server doesn't answer.</param>
    private void OnGetAccountInfo(AccountInfo? found)
    {
        currentAccountInfo = found;
        loader.SafeSetActive(false);
        foundPanel.SafeSetActive(found is not null);
        notFoundPanel.SafeSetActive(found is null);
        playerPanel.SafeSetActive(true);
        playerName1.Write(found?.DisplayName ?? searchName);
        playerName2.Write(found?.DisplayName ?? searchName);
        if (found is null)
        {
            applyButton.SafeGetSceneObject().SafeSetActive(false);
            WriteAnother();
            return;
        }

        writesOn = false;
        playerAvatar?.Sprite = AvatarsData.Instance.GetAvatarById(AvatarId).icon;
        ShowStatus(UserDBManager.userFriends.GetFriendStatus(found.PlayerId));
        enterField?.SetWithoutEvent("");
    }

    private void ShowStatus(FriendStatus status)
    {
        var canBeAsked = status is FriendStatus.None or FriendStatus.PlayerRejected;
        applyButton.SafeGetSceneObject().SafeSetActive(canBeAsked);
        playerStatusField.Write(localeService.GetString(
            canBeAsked ? "ids_has_found" : status == FriendStatus.WaitFriendConfirmation ? "ids_friend_out" : "ids_already_in_friend"));
    }
}
