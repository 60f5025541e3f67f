using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Social;

/// <summary>Finds a player by his name, and asks him to be a friend.</summary>
public sealed class SearchFriendDialog : BaseViewController
{
    public TextInput? enterField;

    /// <summary>Asks the one who was found; hidden when that is no use.</summary>
    public Button? applyButton;

    /// <summary>What the search brought: one of the next two is shown in it.</summary>
    public SceneObject? playerPanel;

    public SceneObject? foundPanel, notFoundPanel;
    public Image? playerAvatar;
    public Label? playerName1, playerName2, playerStatusField;
    public SceneObject? loader;

    /// <summary>Says what is wrong with the name.</summary>
    public Label? infoField;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private string searchName = "";
    private AccountInfo? currentAccountInfo;

    /// <summary>The player searched by Enter or the button. Whoever only left the field wants to go elsewhere.</summary>
    private bool writesOn;

    /// <summary>The field is just being left.</summary>
    private bool isAsking;

    private int AvatarId => AvatarsData.IdOf(currentAccountInfo?.AvatarUrl);

    public void OnApplyNameClick()
    {
        UISoundType.DefaultButtonClick.Play();
        writesOn = true;
        Search(enterField?.Text ?? "");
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
        if (currentAccountInfo is not { } found || !playerDataService.TryAddFriend(found.PlayerId, found.DisplayName ?? "", AvatarId))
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
                ShowStatus(playerDataService.GetFriendStatus(found.PlayerId));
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
        // Whoever leaves the empty field for the one he found isn't searching. A press on the button may have found him before its click.
        var name = text.Trim();
        if ((name.Length == 0 && currentAccountInfo is not null) || !CheckName(name))
            return;
        loader.SafeSetActive(true);
        playFabService.GetAccountInfoByNickname(name, found =>
        {
            if (!this.Exists() || name != searchName)
                return;
            // Written with other capitals, it is still his own name.
            var isOwn = found is not null && found.PlayerId == playFabService.PlayFabId;
            if (!isOwn && (found is not null || playFabService.IsOnline))
            {
                OnGetAccountInfo(found);
                return;
            }

            // Nobody can be said to be missing.
            Refuse(isOwn ? "ids_searchfriend_my_name" : "ids_alert_check_internet_text");
        });
    }

    /// <summary>The next letter replaces the name that found nobody.</summary>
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

    /// <summary>The complaint stands where the last search's result was.</summary>
    private void Refuse(string complaint)
    {
        currentAccountInfo = null;
        loader.SafeSetActive(false);
        playerPanel.SafeSetActive(false);
        infoField.Write(localeService.GetString(complaint));
        WriteAnother();
    }

    /// <param name="found">Null when nobody is called so, or the server doesn't answer.</param>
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
        ShowStatus(playerDataService.GetFriendStatus(found.PlayerId));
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
