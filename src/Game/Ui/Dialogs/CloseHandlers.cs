namespace Sixfold.Game.Ui;

/// <summary>Hears how an alert was answered, with the payload it was opened with.</summary>
public delegate void AlertCloseHandler(AlertCloseResult result, object? payload);

/// <inheritdoc cref="AlertCloseHandler"/>
public delegate void NotificationCloseHandler(NotificationCloseResult result, object? payload);
