using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Tells the player that a currency is short, and offers some.</summary>
public sealed class ShowResourceAlertNotificationParams : NotificationParams
{
    public string? Body { get; set; }

    public AlertCloseHandler? CloseDelegate { get; set; }

    /// <summary>Handed back to <see cref="CloseDelegate"/>.</summary>
    public object? Payload { get; set; }

    public ResourcePack? Price { get; set; }

    public ResourceProductSettings? ProductItem { get; set; }

    /// <summary>What the store sells for it, where that is something else; null where it isn't.</summary>
    public string? Note { get; set; }

    public override string ToString() =>
        $"[ShowResourceAlertNotificationParams: CloseDelegate={CloseDelegate}, Payload={Payload}, Body={Body}, Price={Price}]";
}
