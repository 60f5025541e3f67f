using System.Collections;

namespace Sixfold.Game.Core;

/// <summary>
/// The base of all services: Offline, Ready after <see cref="Initialize"/>, Running after <see cref="Run"/>. While enabled
/// it hears what happens in the rooms.
/// </summary>
public abstract class Service : RoomCallbackBehaviour, IService
{
    protected INotificationDispatcher? _notificationsDispatcher;
    protected ServiceStatus _status;

    public bool IsPaused { get; set; }

    /// <summary>Notifications that <see cref="OnNotification"/> gets from <see cref="Run"/> on; null for none.</summary>
    protected virtual IReadOnlyList<NotificationType>? ObservedNotifications => null;

    public ServiceStatus GetStatus() => _status;

    public virtual void Initialize(INotificationDispatcher notificationDispatcher)
    {
        _notificationsDispatcher = notificationDispatcher;
        SetStatus(ServiceStatus.Ready);
    }

    public virtual void Pause(bool paused) => IsPaused = paused;

    /// <summary>Overrides call this first: the status is Running and the subscriptions stand before their own work.</summary>
    public virtual void Run()
    {
        SetStatus(ServiceStatus.Running);
        if (ObservedNotifications is not { } observed || _notificationsDispatcher is null)
            return;
        foreach (var type in observed)
            _notificationsDispatcher.Subscribe(type, OnNotification);
    }

    protected virtual void OnNotification(NotificationType notificationType, NotificationParams? notificationParams) { }

    protected virtual void SetStatus(ServiceStatus status) => _status = status;

    protected void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null) =>
        _notificationsDispatcher?.Dispatch(notificationType, notificationParams);

    protected void Subscribe(NotificationType notificationType, NotificationHandler handler) =>
        _notificationsDispatcher?.Subscribe(notificationType, handler);

    protected void Unsubscribe(NotificationType notificationType, NotificationHandler handler) =>
        _notificationsDispatcher?.Unsubscribe(notificationType, handler);

    protected void Log(string format, params object?[] args) => Engine.Log.Info(Prefixed(format, args));

    protected void LogError(string format, params object?[] args) => Engine.Log.Error(Prefixed(format, args));

    protected void LogWarning(string format, params object?[] args) => Engine.Log.Warning(Prefixed(format, args));

    protected IEnumerator WaitForStatus(ServiceStatus status)
    {
        while (_status != status)
        {
            Log("Waiting");
            yield return null;
        }
    }

    private string Prefixed(string format, object?[] args) => $"[{GetType().FullName}] {App.Format(format, args)}";
}
