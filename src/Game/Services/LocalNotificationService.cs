using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="ILocalNotificationService"/>
/// <remarks>A desktop shows none while the program is closed: those due while it runs are written to the log.</remarks>
[InjectionAlias(typeof(ILocalNotificationService))]
public sealed class LocalNotificationService : Service, ILocalNotificationService
{
    private readonly Dictionary<LocalNotificationType, Routine> waiting = [];

    [Inject] private readonly LocalNotificationSettings localNotificationSettings = null!;

    public void AddNotification(LocalNotificationType type, TimeSpan delay, string soundName)
    {
        RemoveNotification(type);
        if (localNotificationSettings.localNotifications.Find(info => info.type == type) is { } entry)
            waiting[type] = Scheduler.After((float)delay.TotalSeconds, () => Log("Reminder: {0}", entry.title));
    }

    public void RemoveNotification(LocalNotificationType type)
    {
        if (waiting.Remove(type, out var routine))
            routine.Stop();
    }

    public void CancelAllLocalNotification()
    {
        foreach (var routine in waiting.Values)
            routine.Stop();
        waiting.Clear();
    }
}
