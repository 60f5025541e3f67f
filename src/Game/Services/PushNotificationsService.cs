using Sixfold.Game.Core;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IPushNotificationsService"/>
[InjectionAlias(typeof(IPushNotificationsService))]
public sealed class PushNotificationsService : Service, IPushNotificationsService
{
    private bool isListening;

    public bool StartSendNotification { get; set; }

    public void InitializeNotifications()
    {
        if (isListening)
            return;
        isListening = true;
        Platforms.Push.Received += onMessage;
    }

    public void SendMessageToUser(string userId, string title, string body) => Platforms.Push.Send(userId, title, body, success =>
    {
        if (success)
            Log("Message sent: {0}", title);
        else
            LogWarning("Message not sent: {0}", title);
    });

    protected override void OnDestroy() => Platforms.Push.Received -= onMessage;

    private void onMessage(PushMessage message) => Log("onMessage: {0}", message.Title);
}
