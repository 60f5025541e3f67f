using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Confirms a purchase and goes by itself.</summary>
public class ConfirmationDialog : BaseViewController
{
    /// <summary>Seconds.</summary>
    public float closeTime = 3;

    private bool closed;

    public void OnCloseButtonClick()
    {
        if (closed)
            return;
        closed = true;
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName, false));
    }

    public override void OnEnter() => OnCloseButtonClick();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        CallLater(OnCloseButtonClick, closeTime);
    }
}
