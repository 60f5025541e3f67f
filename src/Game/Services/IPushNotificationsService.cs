using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Messages to players who are away.</summary>
public interface IPushNotificationsService : IService
{
    /// <summary>Called at every login.</summary>
    void InitializeNotifications();

    /// <param name="userId">His backend id.</param>
    void SendMessageToUser(string userId, string title, string body);
}
