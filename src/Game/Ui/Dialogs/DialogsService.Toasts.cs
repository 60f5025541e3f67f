using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>
/// Whoever tells the player something in passing can't hide the game behind it: each sender has one toast at a time, and of what he says
/// meanwhile the last word waits for its turn. As many wait as are shown, so that many senders keep another one waiting for one turn at most.
/// </summary>
public sealed partial class DialogsService
{
    /// <summary>In every shape of the window, so many leave the button free that starts a match.</summary>
    private const int MostToasts = 4;

    /// <summary>Those that nobody has seen yet, with the scene that they belong to. The first one comes next.</summary>
    private readonly List<(ShowNotificationParams Toast, string Scene)> waitingToasts = [];

    public bool HasRoomForToast => ShownToasts.Count + waitingToasts.Count < MostToasts;

    private List<NotificationDialog> ShownToasts => [.. ViewsIn(_notificationRoot).OfType<NotificationDialog>()];

    protected override void OnFrame()
    {
        if (waitingToasts.Count == 0)
            return;
        waitingToasts.RemoveAll(waiting => waiting.Toast.IsOpen?.Invoke() == false
            || (waiting.Toast.NotificationType == NotificationDialogType.Ok && waiting.Scene != World.ActiveScene.Name));
        ShowWaitingToasts();
        while (waitingToasts.Count > MostToasts && waitingToasts.FindIndex(static waiting => waiting.Toast.Sender is not null) is >= 0 and var oldest)
            waitingToasts.RemoveAt(oldest);
    }

    private void ShowToast(ShowNotificationParams toast)
    {
        var place = toast.Sender is null ? -1 : waitingToasts.FindIndex(waiting => waiting.Toast.Sender == toast.Sender);
        if (place < 0)
            waitingToasts.Add((toast, World.ActiveScene.Name));
        else
            waitingToasts[place] = (toast, World.ActiveScene.Name);
        ShowWaitingToasts();
    }

    private void ShowWaitingToasts()
    {
        var shown = ShownToasts;
        for (var i = 0; i < waitingToasts.Count && shown.Count < MostToasts; i++)
        {
            var (toast, scene) = waitingToasts[i];
            if (scene != World.ActiveScene.Name || (toast.Sender is not null && shown.Exists(other => other.Sender == toast.Sender)))
                continue;
            waitingToasts.RemoveAt(i--);
            shown.Add(Show(toast));
        }
    }

    private NotificationDialog Show(ShowNotificationParams toast)
    {
        Log("Show alert: {0}", toast);
        if (CreateDialog(ViewName.NotificationDialog, ViewCreationOptions.NoShroud) is not NotificationDialog dialog)
            throw new InvalidOperationException("Could not create Notification dialog");
        // The newest comes first in the list.
        dialog.Transform.MoveToBack();
        return dialog.SetSender(toast.Sender).SetType(toast.NotificationType).SetTitle(toast.Title).SetTitleAlignment(toast.TitleAlignment).SetBody(toast.Body)
            .SetBodyAlignment(toast.BodyAlignment).SetPayload(toast.Payload).SetCloseDelegate(toast.CloseDelegate)
            .SetButtonText(toast.PositiveButtonText).SetIcon(toast.Icon).SetOpen(toast.IsOpen);
    }
}
