namespace Sixfold.Game.Ui;

public delegate void DialogEventHandler(IDialogController dialog);
