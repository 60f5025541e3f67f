using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Lobby;

/// <summary>A name and a password by which the profile is reached from other devices. A profile can have two of them.</summary>
public sealed class AccountRow : DIBehaviour
{
    private const string Operation = "LinkAccount";

    public AccountType accountType = AccountType.Google;

    public TextInput? accountName, accountPassword;

    /// <summary>Signs in, or tells the account and signs out of it.</summary>
    public Label? linkButtonText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private bool IsGoogle => accountType == AccountType.Google;

    /// <summary>Null while the player may sign in. A guest gets at the account's profile that way, and would lose the way there by signing out.</summary>
    private IdentityLink? Account => ProfileState.Current.Stage == ProfileStage.Guest ? null
        : IsGoogle ? playFabService.AccountGoogleInfo : playFabService.AccountFacebookInfo;

    /// <summary>Signs in, or out again after a question.</summary>
    public void OnLinkAccountClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (Account is null)
            SignIn();
        else
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Question(localeService, "ids_gl_unlink_popup_title", "ids_account_unlink_text", SignOut));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var change in (ReadOnlySpan<NotificationType>)[NotificationType.OnLinkGLAccountUpdate, NotificationType.OnLinkFBAccountUpdate, NotificationType.LanguageChanged])
            Subscribe(change, (_, _) => Show());
        Show();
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
        Ask(IsGoogle ? playFabService.LinkGoogleAccount(Answered) : playFabService.LinkFacebookAccount(Answered));

        void Answered(Done? answer) => OnServerAnswered(answer, "ids_sign_in_error");
    }

    private void SignOut()
    {
        if (this.Exists())
            Ask(IsGoogle ? playFabService.UnlinkGoogleAccount(Answered) : playFabService.UnlinkFacebookAccount(Answered));

        void Answered(Done? answer) => OnServerAnswered(answer, "ids_link_account_error_info");
    }

    private void Ask(IEnumerator request)
    {
        Dispatch(NotificationType.UiBlockingOperationStart, new UiBlockingNotificationParams(Operation));
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_loading" }));
        // The routine runs on the app, since a match that was found may close this screen, and the answer must still end the wait.
        App.Instance.StartRoutine(request);
    }

    private void OnServerAnswered(Done? answer, string complaint)
    {
        // The password is kept nowhere.
        if (Platforms.SignIn is BackendSignIn own)
            own.Ask = null;
        if (accountPassword.Exists())
            accountPassword.SetWithoutEvent("");
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        Dispatch(NotificationType.UiBlockingOperationEnd, new UiBlockingNotificationParams(Operation));
        // Over a fight that has begun meanwhile it would only disturb.
        if (answer is null && this.Exists())
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_link_account_error_title", complaint));
    }

    private void Show()
    {
        accountName?.Owner.SetActive(Account is null);
        accountPassword?.Owner.SetActive(Account is null);
        linkButtonText.Write(Account is { } link
            ? localeService.Format("ids_gl_link_active", Label.Escape(link.Name))
            : localeService.GetString("ids_sign_in"));
    }
}
