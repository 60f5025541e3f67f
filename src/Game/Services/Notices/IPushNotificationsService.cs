using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Messages to players who are away, and reminders to this one.</summary>
public interface IPushNotificationsService : IService
{
    /// <summary>Set by the lobby: reminders count from here.</summary>
    bool StartSendNotification { get; set; }

    void ShowAndroidAutoStartSettings();

    void ShowAndroidAppSettings();

    /// <summary>After every login.</summary>
    void InitializeNotifications();

    /// <param name="userId">The receiver's backend id.</param>
    /// <param name="title">Its first line.</param>
    /// <param name="body">The rest.</param>
    /// <param name="waits">If the receiver is away, the message is kept until the next start.</param>
    void SendMessageToUser(string userId, string title, string body, bool waits = true);
}
