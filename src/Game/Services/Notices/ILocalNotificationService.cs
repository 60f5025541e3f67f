using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <summary>Reminders that the device shows by itself. Only for whoever builds on the game, which itself uses <c>PushNotificationsService</c>.</summary>
public interface ILocalNotificationService : IService
{
    /// <summary>Takes the place of an earlier one of this type.</summary>
    void AddNotification(LocalNotificationType type, TimeSpan delay, string soundName);

    void RemoveNotification(LocalNotificationType type);

    void CancelAllLocalNotification();
}
