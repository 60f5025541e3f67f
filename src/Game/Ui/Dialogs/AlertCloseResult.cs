namespace Sixfold.Game.Ui;

/// <summary>How an alert was answered.</summary>
public enum AlertCloseResult
{
    Positive = 0,
    Negative = 1,
}
