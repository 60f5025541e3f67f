using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IPushNotificationsService"/>
[InjectionAlias(typeof(IPushNotificationsService))]
public sealed class PushNotificationsService : Service, IPushNotificationsService
{
    /// <summary>Messages to this player aren't shown yet.</summary>
    public void InitializeNotifications() { }

    public void SendMessageToUser(string userId, string title, string body) =>
        World.Module<PlayerBackend>().Client.SendPush(userId, title, body, new Dictionary<string, string>(), answer =>
        {
            if (!answer.IsSuccess)
                LogWarning("A message to a player could not be sent: {0}", answer.Error);
        });
}
