using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Lobby;

/// <summary>The choice between this device's profile and that of the account that the player has signed in to.</summary>
public sealed class AccountDialog : BaseViewController
{
    private const string Operation = "LinkToAccount";

    public Transform? accountItemsContainer;
    public SceneObject? accountItemPrefab;

    /// <summary>For a player who has thought so long that his sign-in has run out: the account's name, and the field for its password.</summary>
    public SceneObject? signIn;

    public Label? accountName;
    public TextInput? accountPassword;

    /// <summary>On the button that chooses.</summary>
    public LocalizedItem? chooseText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private readonly List<AccountPanelItem> accountPanelItems = [];
    private AccountPanelItem? selectedItem;
    private Action<bool>? choose;
    private bool hasRunOut;

    /// <param name="data">
    /// For each profile its type, id, name, picture and public figures, and for another account's the name that the player has signed in by. When
    /// both are of one account, also who wants to know whether it is the second.
    /// </param>
    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        foreach (var entry in (data as object[] ?? []).OfType<object[]>())
        {
            if (accountItemPrefab?.Copy(accountItemsContainer).Get<AccountPanelItem>() is not { } row)
                continue;
            // The first is this device's.
            var name = accountPanelItems.Count > 0 ? (string)entry[2] : localeService.Format("ids_profile_own", (string)entry[2]);
            row.InitItem((AccountType)entry[0], (string)entry[1], name, (int)entry[3], (PlayerPublicData)entry[4], OnAccountItemClick);
            accountPanelItems.Add(row);
            if (entry.ElementAtOrDefault(5) is string account)
                accountName.Write(account);
        }
        choose = (data as object[] ?? []).OfType<Action<bool>>().FirstOrDefault();
        if (accountPanelItems is [var first, ..])
            Choose(first);
    }

    /// <summary>Does nothing: the dialog closes only by a choice.</summary>
    public override void OnShroudClicked()
    {
    }

    public void OnPositiveClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (selectedItem is not { } chosen || !PlayFabService.TryGetPlayFabId(out var myId))
            return;
        choose?.Invoke(chosen != accountPanelItems[0]);
        choose = null;
        if (chosen.AccountID == myId || chosen.AccountType == AccountType.Custom)
        {
            CloseAlert();
            return;
        }
        if (hasRunOut && Platforms.SignIn is BackendSignIn own)
        {
            var (name, password) = (accountName?.Text ?? "", accountPassword?.Text ?? "");
            if (password.Length == 0)
            {
                accountPassword?.StartEditing();
                return;
            }
            own.Ask = (_, give) => give((name, password));
        }
        StartBlockingOperation(Operation);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_loading" }));
        if (chosen.AccountType == AccountType.Google)
            playFabService.LinkToGoogleAccount(OnLinked, chosen.AccountID);
        else
            playFabService.LinkToFacebookAccount(OnLinked, chosen.AccountID);
    }

    private void OnAccountItemClick(AccountPanelItem row)
    {
        UISoundType.DefaultButtonClick.Play();
        Choose(row);
    }

    private void Choose(AccountPanelItem row)
    {
        selectedItem = row;
        foreach (var item in accountPanelItems)
            item.activePanel?.SetActive(item == row);
        var hasToSignIn = hasRunOut && row != accountPanelItems[0];
        signIn?.SetActive(hasToSignIn);
        chooseText?.stringId = hasToSignIn ? "ids_sign_in" : "ids_alert_ok";
        chooseText?.ApplyLocalizedString();
    }

    private void OnLinked(bool isLinked, BackendError? error)
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        EndBlockingOperation(Operation);
        // The password is kept nowhere.
        if (Platforms.SignIn is BackendSignIn own)
            own.Ask = null;
        accountPassword?.SetWithoutEvent("");
        // A player who cancels keeps the profile; that is no error.
        if (isLinked)
        {
            CloseAlert();
            playerDataService.ReloadGame();
            return;
        }
        // A match has begun meanwhile, and this would lie over the fight.
        if (!this.Exists())
            return;
        if (!hasRunOut && error?.Code == BackendErrorCode.WrongCredentials && Platforms.SignIn is BackendSignIn)
        {
            hasRunOut = true;
            Choose(selectedItem!);
            accountPassword?.StartEditing();
            return;
        }
        var code = error is null ? "" : string.Create(CultureInfo.InvariantCulture, $"\n{(int)error.Code}");
        Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams
        {
            AlertType = AlertDialogType.Ok,
            Title = localeService.GetString("ids_link_account_error_title"),
            Body = localeService.GetString(hasRunOut && error is null ? "ids_sign_in_error" : "ids_link_account_error_info") + code,
            PositiveButtonText = localeService.GetString("ids_alert_ok"),
        });
    }

    private void CloseAlert()
    {
        CloseItself();
        Dispatch(NotificationType.CloseAlert);
    }
}
