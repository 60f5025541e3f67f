namespace Sixfold.Game.Core;

/// <summary>Two handlers are equal when they call the same method of the same object: subscribe methods, not lambdas.</summary>
public delegate void NotificationHandler(NotificationType notificationType, NotificationParams? notificationParams);

/// <summary>Messages between parts of the game that don't know each other. For the main thread.</summary>
public interface INotificationDispatcher
{
    /// <summary>
    /// Calls every handler before it returns. An error in one reaches the caller, and those after it are not called.
    /// Subscriptions that change meanwhile count from the next dispatch on.
    /// </summary>
    void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null);

    /// <summary>Subscribing the same handler again changes nothing.</summary>
    void Subscribe(NotificationType notificationType, NotificationHandler handler);

    void Unsubscribe(NotificationType notificationType, NotificationHandler handler);
}
