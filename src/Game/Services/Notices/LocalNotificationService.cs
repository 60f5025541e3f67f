using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="ILocalNotificationService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>PushNotificationsService</c>.</remarks>
[InjectionAlias(typeof(ILocalNotificationService))]
public sealed class LocalNotificationService : Service, ILocalNotificationService
{
    private readonly Reminders reminders = new("local_notifications");

    [Inject] private readonly LocalNotificationSettings localNotificationSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    public void AddNotification(LocalNotificationType type, TimeSpan delay, string soundName)
    {
        RemoveNotification(type);
        if (localNotificationSettings.localNotifications.Find(info => info.type == type) is { } entry)
            reminders.Schedule((int)type, delay, localeService.GetString(entry.title), localeService.GetString(entry.message));
    }

    public void RemoveNotification(LocalNotificationType type) => reminders.Cancel((int)type);

    public void CancelAllLocalNotification() => reminders.CancelAll();

    protected override void OnFrame() => reminders.TellDue();
}
