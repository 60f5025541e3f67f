namespace Sixfold.Game.Ui;

/// <summary>Which buttons an alert has.</summary>
public enum AlertDialogType
{
    Ok = 0,
    YesNo = 1,
    None = 2,
}
