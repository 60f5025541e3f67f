using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The dialogs that any part of the game can raise without a view of its own.</summary>
public sealed partial class DialogsService
{
    private const int MostToasts = 4;

    private void ShowAlert(ShowAlertNotificationParams alert)
    {
        Log("Show alert: {0}", alert);
        if (CreateDialog(ViewName.AlertDialog) is not AlertDialog dialog)
            throw new InvalidOperationException("Could not create Alert dialog");
        dialog.SetType(alert.AlertType).SetTitle(alert.Title).SetTitleAlignment(alert.TitleAlignment).SetBody(alert.Body).SetTip(alert.Tip)
            .SetBodyAlignment(alert.BodyAlignment).SetPicture(alert.Picture, alert.PictureLight).SetPayload(alert.Payload).SetCloseDelegate(alert.CloseDelegate)
            .SetButtonsText(alert.PositiveButtonText, alert.NegativeButtonText);
    }

    private void ShowToast(ShowNotificationParams toast)
    {
        Log("Show alert: {0}", toast);
        if (CreateDialog(ViewName.NotificationDialog, ViewCreationOptions.NoShroud) is not NotificationDialog dialog)
            throw new InvalidOperationException("Could not create Notification dialog");
        // The newest comes first in the list. More of them would cover what the player wants to press.
        dialog.Transform.MoveToBack();
        foreach (var old in ViewsIn(dialog.Transform.Parent).OfType<NotificationDialog>().Where(one => one != dialog).Skip(MostToasts - 1))
            old.CloseNotification();
        dialog.SetType(toast.NotificationType).SetTitle(toast.Title).SetTitleAlignment(toast.TitleAlignment).SetBody(toast.Body)
            .SetBodyAlignment(toast.BodyAlignment).SetPayload(toast.Payload).SetCloseDelegate(toast.CloseDelegate)
            .SetButtonText(toast.PositiveButtonText).SetIcon(toast.Icon).SetOpen(toast.IsOpen);
    }

    private void ShowResourceAlert(ShowResourceAlertNotificationParams alert)
    {
        Log("Show alert: {0}", alert);
        if (CreateDialog(ViewName.ResourcesAlertDialog) is not ResourceAlertDialog dialog)
            throw new InvalidOperationException("Could not create Alert dialog");
        dialog.SetBody(alert.Body).SetPayload(alert.Payload).SetCloseDelegate(alert.CloseDelegate).SetPrice(alert.Price)
            .SetProductItem(alert.ProductItem).SetNote(alert.Note);
    }
}
