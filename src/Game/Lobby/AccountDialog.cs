using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Lobby;

/// <summary>The choice between this device's profile and that of the account that the player has signed in to.</summary>
public sealed class AccountDialog : BaseViewController
{
    private const string Operation = "LinkToAccount";

    public Transform? accountItemsContainer;
    public SceneObject? accountItemPrefab;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private readonly List<AccountPanelItem> accountPanelItems = [];
    private AccountPanelItem? selectedItem;
    private Action<bool>? choose;

    /// <param name="data">
    /// For each profile its type, id, name, picture and public figures. When both are of one account, also who wants to know whether it is the second.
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
    }

    private void OnLinked(bool isLinked, BackendError? error)
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        EndBlockingOperation(Operation);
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
        var code = error is null ? "" : string.Create(CultureInfo.InvariantCulture, $"\n{(int)error.Code}");
        Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams
        {
            AlertType = AlertDialogType.Ok,
            Title = localeService.GetString("ids_link_account_error_title"),
            Body = localeService.GetString("ids_link_account_error_info") + code,
            PositiveButtonText = localeService.GetString("ids_alert_ok"),
        });
    }

    private void CloseAlert()
    {
        CloseItself();
        Dispatch(NotificationType.CloseAlert);
    }
}
