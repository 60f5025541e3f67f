namespace Sixfold.Game.Core;

/// <summary>A component's own subscriptions on the shared bus, so that all can end at once.</summary>
internal sealed class SubscriptionRegistry
{
    private readonly Dictionary<NotificationType, HashSet<NotificationHandler>> handlers = [];

    public void Add(NotificationType type, NotificationHandler handler)
    {
        if (!handlers.TryGetValue(type, out var known))
            handlers.Add(type, known = []);
        if (known.Add(handler))
            App.SharedNotificationDispatcher?.Subscribe(type, handler);
    }

    public void Remove(NotificationType type, NotificationHandler handler)
    {
        if (handlers.TryGetValue(type, out var known) && known.Remove(handler))
            App.SharedNotificationDispatcher?.Unsubscribe(type, handler);
    }

    public void Clear()
    {
        foreach (var (type, known) in handlers)
            foreach (var handler in known)
                App.SharedNotificationDispatcher?.Unsubscribe(type, handler);
        handlers.Clear();
    }
}
