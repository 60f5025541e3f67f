using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Confirms a purchase and goes by itself.</summary>
public class ConfirmationDialog : BaseViewController
{
    /// <summary>
    /// Seconds without a movement or a key before it closes: a player who is about to answer would hit what lies behind.
    /// </summary>
    private const float RestBeforeClosing = 1;

    /// <summary>Seconds.</summary>
    public float closeTime = 3;

    private bool closed, isDue;
    private float rest;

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
        CallLater(() => isDue = true, closeTime);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        rest = !World.Module<InputModule>().IsInUse ? rest + Time.Delta : 0;
        if (isDue && rest >= RestBeforeClosing)
            OnCloseButtonClick();
    }
}
