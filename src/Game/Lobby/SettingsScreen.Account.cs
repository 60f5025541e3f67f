using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Lobby;

/// <summary>A name and a password by which the profile is reached from other devices.</summary>
public sealed partial class SettingsScreen
{
    private const string AccountOperation = "OnLinkGoogleAccountClick";

    /// <summary>Only while the server knows the player.</summary>
    public SceneObject? accountPanel;

    public TextInput? accountName, accountPassword;

    public Label? googleLinkButtonText;

    [Inject] private readonly IPlayFabService playFabService = null!;

    /// <summary>Signs in, or out again after a question.</summary>
    public void OnLinkGoogleAccountClick()
    {
        if (isFirstInit)
            return;
        UISoundType.DefaultButtonClick.Play();
        if (playFabService.AccountGoogleInfo is null)
            SignIn();
        else
            Ask("ids_gl_unlink_popup_title", "ids_account_unlink_text", () =>
            {
                WaitForServer();
                StartRoutine(playFabService.UnlinkGoogleAccount(answer => OnServerAnswered(answer, "ids_link_account_error_info")));
            });
    }

    private void SignIn()
    {
        var (name, password) = (accountName?.Text.Trim() ?? "", accountPassword?.Text ?? "");
        if (name.Length == 0 || password.Length == 0)
        {
            (name.Length == 0 ? accountName : accountPassword)?.StartEditing();
            return;
        }
        if (Platforms.SignIn is BackendSignIn own)
            own.Ask = (_, give) => give((name, password));
        WaitForServer();
        StartRoutine(playFabService.LinkGoogleAccount(answer => OnServerAnswered(answer, "ids_sign_in_error")));
    }

    private void WaitForServer()
    {
        StartBlockingOperation(AccountOperation);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_loading" }));
    }

    private void OnServerAnswered(Done? answer, string complaint)
    {
        // The password is kept nowhere.
        if (Platforms.SignIn is BackendSignIn own)
            own.Ask = null;
        accountPassword?.SetWithoutEvent("");
        StopWaiting();
        if (answer is null)
            Tell("ids_link_account_error_title", complaint);
    }

    private void StopWaiting()
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        EndBlockingOperation(AccountOperation);
    }

    private void ShowAccount()
    {
        var link = playFabService.AccountGoogleInfo;
        accountPanel?.SetActive(playFabService.AccountInfoLoaded);
        accountName?.Owner.SetActive(link is null);
        accountPassword?.Owner.SetActive(link is null);
        googleLinkButtonText.Write(link is null
            ? _localeService.GetString("ids_sign_in")
            : string.Format(CultureInfo.InvariantCulture, _localeService.GetString("ids_gl_link_active"), Label.Escape(link.Name)));
    }

    private void Tell(string title, string text) => Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(_localeService, title, text));

    private void Ask(string title, string text, Action agreed) => Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Question(_localeService, title, text, () =>
    {
        if (this.Exists())
            agreed();
    }));
}
