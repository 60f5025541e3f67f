using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Opens each kind of dialog as the game does, over the bus, with texts of the game.</summary>
public sealed class ViewGallery : DIBehaviour
{
    /// <summary>Until what only its opener can close is closed.</summary>
    private const float WaitSeconds = 5;

    /// <summary>Offered when cash is short.</summary>
    public ResourceProductSettings? offer;

    /// <summary>Shows the last answer.</summary>
    public Label? answer;

    [Inject] private ILocaleService localeService = null!;
    [Inject] private IDialogsService dialogsService = null!;

    private Routine? tour;

    public string Language => localeService.CurrentLanguage;

    public bool IsAnyDialogOpen => dialogsService.IsDisplayingDialog;

    public void ShowAlert() =>
        Ask(AlertDialogType.Ok, "ids_alert_check_internet_label", "ids_alert_check_internet_text", null, "ids_alert_ok");

    public void ShowQuestion() =>
        Ask(AlertDialogType.YesNo, "ids_gl_unlink_popup_title", "ids_gl_unlink_popup_text", "ids_friends_tip", "ids_yes", "ids_no");

    public void ShowWaiting()
    {
        Ask(AlertDialogType.None, "ids_team_lobby", "ids_loading");
        CallLater(() => Close(ViewName.AlertDialog), WaitSeconds);
    }

    public void ShowToast() => Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
    {
        NotificationType = NotificationDialogType.Ok,
        Title = "Marla",
        TitleAlignment = TextAlignment.MidlineLeft,
        Body = localeService.GetString("ids_notification_friends_invite_lobby_body"),
        BodyAlignment = TextAlignment.Left,
        PositiveButtonText = localeService.GetString("ids_notification_join"),
        Icon = World.Content.Load<Sprite>("Textures/Ui/Signs/Friends"),
        CloseDelegate = (result, _) => answer.Write(result.ToString()),
    });

    public void ShowOffer()
    {
        Dispatch(NotificationType.ShowResourceAlert, new ShowResourceAlertNotificationParams
        {
            Body = localeService.GetString("ids_enough_cash"),
            Price = new ResourcePack { type = MoneyType.HardCurrency, count = offer!.BuyCount },
            ProductItem = offer,
            CloseDelegate = OnAnswer,
        });
        Follow((dialogsService.GetLastDialog() as ResourceAlertDialog)?.bodyTextField, "ids_enough_cash");
    }

    public void ShowWaitLoader()
    {
        Open(ViewName.WaitLoaderDialog, new object[] { "ids_prime_wait" });
        CallLater(() => Close(ViewName.WaitLoaderDialog), WaitSeconds);
    }

    public void ShowLocker()
    {
        Dispatch(NotificationType.UiBlockingOperationStart);
        CallLater(() => Dispatch(NotificationType.UiBlockingOperationEnd), WaitSeconds);
    }

    public void ShowConfirmation() => Open(ViewName.PrimeIAPConfirmation);

    public void ShowLaterView() => Open(ViewName.VictoryScreen);

    /// <summary>One at a time.</summary>
    public void StartTour()
    {
        if (tour is not { IsRunning: true })
            tour = App.Instance.StartRoutine(new ViewTour(this).Play());
    }

    public void Close(ViewName name) => Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(name, false));

    public void SetLanguage(string language)
    {
        localeService.SetLanguage(language);
        GameSettings.Instance.Language = language;
    }

    public void SetSound(bool isOn) => Dispatch(NotificationType.SetUISoundsEnabled, new NotificationParams(isOn));

    public void SetMusic(bool isOn) => Dispatch(NotificationType.SetUIMusicsEnabled, new NotificationParams(isOn));

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(UIMusicType.LobbyDefaultMusic));
    }

    private void Open(ViewName name, object? data = null) => Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(name, data: data));

    /// <summary>The words follow when the language changes meanwhile.</summary>
    private void Ask(AlertDialogType type, string title, string body, string? tip = null, string? positive = null, string? negative = null)
    {
        Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams
        {
            AlertType = type,
            Title = localeService.GetString(title),
            Body = localeService.GetString(body),
            Tip = tip is null ? null : localeService.GetString(tip),
            CloseDelegate = OnAnswer,
        });
        if (dialogsService.GetLastDialog() is not AlertDialog alert)
            return;
        Follow(alert.titleTextField, title);
        Follow(alert.bodyTextField, body);
        Follow(alert.tipTextField, tip);
        Follow(alert.singleOkButtonText, positive);
        Follow(alert.positiveButtonText, positive);
        Follow(alert.negativeButtonText, negative);
    }

    private void Follow(Label? label, string? id)
    {
        if (id is not null && label.Exists())
            localeService.AddLocalizedFieldAction(label, () => localeService.GetString(id));
    }

    private void OnAnswer(AlertCloseResult result, object? payload) => answer.Write(result.ToString());
}
