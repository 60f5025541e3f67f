using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>What the rest of the game asks of the views over the bus.</summary>
public sealed partial class DialogsService
{
    private uint _blockingOperationsCount;
    private UILocker? _uiLocker;

    protected override IReadOnlyList<NotificationType> ObservedNotifications { get; } =
    [
        NotificationType.ShowAlert, NotificationType.UiBlockingOperationStart, NotificationType.UiBlockingOperationEnd,
        NotificationType.ShowView, NotificationType.CloseView, NotificationType.CloseAllScreens, NotificationType.CloseAllWidgets,
        NotificationType.HideAllWidgets, NotificationType.ShowAllWidgets, NotificationType.HideAllScreens, NotificationType.ShowAllScreens,
        NotificationType.ShowNotification, NotificationType.HideAllDialogs, NotificationType.ShowAllDialogs, NotificationType.ShowResourceAlert,
    ];

    public void CloseAllBut(ViewName except)
    {
        CloseAll(_screensRoot);
        CloseAll(_dialogsRoot, except);
    }

    protected override void OnNotification(NotificationType notificationType, NotificationParams? notificationParams)
    {
        switch (notificationType)
        {
            case NotificationType.ShowAlert:
                ShowAlert(Read<ShowAlertNotificationParams>(notificationType, notificationParams));
                break;
            case NotificationType.ShowNotification:
                ShowToast(Read<ShowNotificationParams>(notificationType, notificationParams));
                break;
            case NotificationType.ShowResourceAlert:
                ShowResourceAlert(Read<ShowResourceAlertNotificationParams>(notificationType, notificationParams));
                break;
            case NotificationType.UiBlockingOperationStart:
                IncBlockingOperationsCount((notificationParams as UiBlockingNotificationParams)?.OperationDescription);
                break;
            case NotificationType.UiBlockingOperationEnd:
                DecBlockingOperationsCount((notificationParams as UiBlockingNotificationParams)?.OperationDescription);
                break;
            case NotificationType.ShowView:
                var shown = Read<ShowViewNotificationParams>(notificationType, notificationParams);
                CreateDialog(shown.ViewName, shown.Options).InitWithData(shown.Data);
                break;
            case NotificationType.CloseView:
                var closed = Read<CloseViewNotificationParams>(notificationType, notificationParams);
                CloseDialogByName(closed.ViewName, closed.Instant);
                break;
            case NotificationType.CloseAllScreens:
                CloseAllBut(ViewName.MetaTutorialDialog);
                break;
            case NotificationType.CloseAllWidgets:
                CloseAll(_widgetsRoot);
                break;
            case NotificationType.HideAllWidgets:
                foreach (var view in ViewsIn(_widgetsRoot))
                    if (view.ViewName != ViewName.SearchingMatchWidget)
                        view.Owner.SetActive(false);
                break;
            case NotificationType.ShowAllWidgets:
                SetViewsActive(_widgetsRoot, true);
                break;
            case NotificationType.HideAllScreens:
                SetViewsActive(_screensRoot, false);
                break;
            case NotificationType.ShowAllScreens:
                SetViewsActive(_screensRoot, true);
                break;
            case NotificationType.HideAllDialogs:
                SetChildrenActive(_dialogsRoot, false);
                break;
            case NotificationType.ShowAllDialogs:
                SetChildrenActive(_dialogsRoot, true);
                break;
        }
    }

    public void IncBlockingOperationsCount(string? description)
    {
        _blockingOperationsCount++;
        Log("Added operation. Description: {0}. Blocking operations count: {1}", description ?? "UNKNOWN", _blockingOperationsCount);
        if (_uiLocker.Exists() || !_uiSystemSettings.UILockerPrefab.Exists())
            return;
        _uiLocker = _uiSystemSettings.UILockerPrefab.Copy(_lockerRoot).Get<UILocker>();
        if (!_lockerRoot.Exists())
            _lockerRoot = new SceneObject("Default Locker Root").Transform;
    }

    /// <summary>Any end matches any start.</summary>
    public void DecBlockingOperationsCount(string? description)
    {
        if (_blockingOperationsCount > 0)
            _blockingOperationsCount--;
        Log("Removed operation. Description: {0}. Blocking operations count: {1}", description ?? "UNKNOWN", _blockingOperationsCount);
        if (_blockingOperationsCount > 0 || !_uiLocker.Exists())
            return;
        _uiLocker.destroy();
        _uiLocker = null;
    }

    private static T Read<T>(NotificationType type, NotificationParams? notificationParams) where T : NotificationParams =>
        notificationParams as T ?? throw new ArgumentException($"{type} needs {typeof(T).Name}, not {notificationParams?.GetType().Name ?? "nothing"}");

    private void CloseAll(Transform? root, ViewName? except = null)
    {
        foreach (var view in ViewsIn(root))
            if (view.ViewName != except)
                StartRoutine(view.Close(true));
    }

    private static void SetViewsActive(Transform? root, bool active)
    {
        foreach (var view in ViewsIn(root))
            view.Owner.SetActive(active);
    }

    private static void SetChildrenActive(Transform? root, bool active)
    {
        if (root.Exists())
            foreach (var child in root.Children.ToArray())
                child.Owner.SetActive(active);
    }

    /// <summary>As they are now: closing one takes it out of its layer.</summary>
    private static List<BaseViewController> ViewsIn(Transform? root) =>
        root.Exists() ? [.. root.Children.Select(child => child.Get<BaseViewController>()).OfType<BaseViewController>()] : [];
}
