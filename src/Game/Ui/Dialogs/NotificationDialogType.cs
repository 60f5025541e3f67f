namespace Sixfold.Game.Ui;

/// <summary>Whether a toast has a button.</summary>
public enum NotificationDialogType
{
    None = 0,
    Ok = 1,
}
