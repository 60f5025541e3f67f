namespace Sixfold.Game.Ui;

/// <summary>How a toast was answered.</summary>
public enum NotificationCloseResult
{
    Positive = 0,
    Negative = 1,
}
