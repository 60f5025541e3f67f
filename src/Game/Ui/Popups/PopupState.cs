namespace Sixfold.Game.Ui;

public enum PopupState
{
    Shown = 0,
    Hidden = 1,
    Loading = 2,
}
