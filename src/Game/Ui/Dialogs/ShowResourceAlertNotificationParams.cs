using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Tells the player that he lacks a currency, and offers some.</summary>
public sealed class ShowResourceAlertNotificationParams : NotificationParams
{
    public string? Body { get; set; }

    public AlertCloseHandler? CloseDelegate { get; set; }

    /// <summary>Handed back to <see cref="CloseDelegate"/>.</summary>
    public object? Payload { get; set; }

    public ResourcePack? Price { get; set; }

    public ResourceProductSettings? ProductItem { get; set; }

    public override string ToString() =>
        $"[ShowResourceAlertNotificationParams: CloseDelegate={CloseDelegate}, Payload={Payload}, Body={Body}, Price={Price}]";
}
