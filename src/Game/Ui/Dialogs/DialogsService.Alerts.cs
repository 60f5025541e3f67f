using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The dialogs that any part of the game can raise without a view of its own.</summary>
public sealed partial class DialogsService
{
    private void ShowAlert(ShowAlertNotificationParams alert)
    {
        Log("Show alert: {0}", alert);
        if (CreateDialog(ViewName.AlertDialog) is not AlertDialog dialog)
            throw new InvalidOperationException("Could not create Alert dialog");
        dialog.SetType(alert.AlertType).SetTitle(alert.Title).SetTitleAlignment(alert.TitleAlignment).SetBody(alert.Body).SetTip(alert.Tip)
            .SetBodyAlignment(alert.BodyAlignment).SetPicture(alert.Picture, alert.PictureLight, alert.Item).SetPayload(alert.Payload).SetCloseDelegate(alert.CloseDelegate)
            .SetButtonsText(alert.PositiveButtonText, alert.NegativeButtonText).SetDanger(alert.IsDangerous);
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
