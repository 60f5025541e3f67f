namespace Sixfold.Game.Ui;

/// <summary>Chooses the layer a view lies in.</summary>
public enum ViewType
{
    Screen = 0,
    Widget = 1,
    Dialog = 2,
    Loader = 3,
    Locker = 4,
    Notification = 5,
}
