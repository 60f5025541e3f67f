namespace Sixfold.Game.Core;

/// <summary>Names the operation during which the interface takes no input.</summary>
public sealed class UiBlockingNotificationParams : NotificationParams
{
    public UiBlockingNotificationParams() { }

    public UiBlockingNotificationParams(string description) : base(description) => OperationDescription = description;

    public string? OperationDescription { get; set; }
}
