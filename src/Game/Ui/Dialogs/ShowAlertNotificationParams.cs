using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Asks the player something, or tells him.</summary>
public sealed class ShowAlertNotificationParams : NotificationParams
{
    public AlertDialogType AlertType { get; set; }

    public string? Body { get; set; }

    public TextAlignment BodyAlignment { get; set; } = TextAlignment.Midline;

    public AlertCloseHandler? CloseDelegate { get; set; }

    public string? NegativeButtonText { get; set; }

    /// <summary>Handed back to <see cref="CloseDelegate"/>.</summary>
    public object? Payload { get; set; }

    public string? PositiveButtonText { get; set; }

    public string? Title { get; set; }

    public string? Tip { get; set; }

    public TextAlignment TitleAlignment { get; set; } = TextAlignment.Midline;

    public override string ToString() =>
        $"[ShowAlertNotificationParams: AlertType={AlertType}, CloseDelegate={CloseDelegate}, Payload={Payload}, Title={Title}, Body={Body}, " +
        $"PositiveButtonText={PositiveButtonText}, NegativeButtonText={NegativeButtonText}]";
}
