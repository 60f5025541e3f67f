namespace Sixfold.Game.Core;

/// <inheritdoc cref="INotificationDispatcher"/>
public sealed class NotificationDispatcher : INotificationDispatcher
{
    // A removed handler's place in the set goes to the next one subscribed: part of the order that handlers rely on.
    private readonly Dictionary<NotificationType, HashSet<NotificationHandler>> _subscriptions = [];

    public void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null)
    {
        if (!_subscriptions.TryGetValue(notificationType, out var handlers) || handlers.Count == 0)
            return;
        var snapshot = new NotificationHandler[handlers.Count];
        handlers.CopyTo(snapshot);
        foreach (var handler in snapshot)
            handler(notificationType, notificationParams);
    }

    public void Subscribe(NotificationType notificationType, NotificationHandler handler)
    {
        if (!_subscriptions.TryGetValue(notificationType, out var handlers))
            _subscriptions.Add(notificationType, handlers = []);
        handlers.Add(handler);
    }

    public void Unsubscribe(NotificationType notificationType, NotificationHandler handler)
    {
        if (_subscriptions.TryGetValue(notificationType, out var handlers))
            handlers.Remove(handler);
    }
}
