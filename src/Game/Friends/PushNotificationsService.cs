using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Friends;

/// <inheritdoc cref="IPushNotificationsService"/>
/// <remarks>Messages reach a player only after both tutorials. Until the player is in the lobby, they wait.</remarks>
[InjectionAlias(typeof(IPushNotificationsService))]
public sealed class PushNotificationsService : Service, IPushNotificationsService
{
    /// <summary>Seconds between two looks at what the player has done.</summary>
    private const float LobbyInterval = 0.5f, TutorialInterval = 0.2f;

    /// <summary>After the chat has connected, seconds until it has told where all friends are, which decides what a notice offers.</summary>
    private const double SecondsOfArrival = 2;

    private readonly Reminders reminders = new("reminders");
    private readonly UnreadNotices unread = new();

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;
    [Inject] private readonly IFriendService friends = null!;
    [Inject] private readonly IDialogsService dialogsService = null!;
    [Inject] private readonly IChatService chatService = null!;

    private bool serviceInitiated;
    private Routine? scheduling;

    public bool StartSendNotification { get; set; }

    private bool AreFriendsKnown => chatService.IsConnected && World.Clock.RealNow - chatService.ConnectedTime >= SecondsOfArrival;

    public override void Run()
    {
        base.Run();
        LogMessage("Run");
        StartRoutine(WaitInitialize());
    }

    public void ShowAndroidAutoStartSettings() => LogMessage("This device has no settings for what starts by itself.");

    public void ShowAndroidAppSettings() => LogMessage("This device has no settings of single programs.");

    public void InitializeNotifications()
    {
        LogMessage("InitializeNotifications");
        serviceInitiated = true;
        scheduling?.Stop();
        scheduling = StartRoutine(StartCheckSendNotifications());
    }

    public void SendMessageToUser(string userId, string title, string body, bool waits = true)
    {
        var message = new TitledMessagePattern(title, body).ToString();
        LogMessage($"SendMessageToUser: userId={userId} title={title} body={body} result={message}");
        Platforms.Push.Send(userId, message, waits, success =>
        {
            if (success)
                LogMessage($"Message sent: {title}");
        });
    }

    protected override void OnFrame() => reminders.TellDue();

    protected override void OnDestroy() => Platforms.Push.Received -= onMessage;

    private static void LogMessage(string text) => Engine.Log.Info("<color=#604080ff>PushNotificationsService:</color> " + text);

    /// <summary>Notices are counted from the moment the lobby is first seen, anew at each start of the program.</summary>
    private IEnumerator StartCheckSendNotifications()
    {
        while (!StartSendNotification)
            yield return Wait.Seconds(LobbyInterval);
        for (var i = 0; i < gameSettings.LocalNotifications.Length; i++)
        {
            var entry = gameSettings.LocalNotifications[i];
            reminders.Schedule(i + 1, new TimeSpan(entry.hourse, entry.minutes, entry.seconds), localeService.GetString(entry.title), localeService.GetString(entry.body));
        }
    }

    private IEnumerator WaitInitialize()
    {
        while (!serviceInitiated)
            yield return null;
        if (!PlayFabService.TryGetPlayFabId(out _))
            yield break;
        Platforms.Push.Received += onMessage;
        while (!UserDBManager.IsSettled || UserDBManager.user.Current is not { isBattleTutorialFinished: true, isMetaTutorialFinished: true })
            yield return Wait.Seconds(TutorialInterval);
        var notices = new AwayNotices(playFabService, friends, _notificationsDispatcher!);
        while (true)
        {
            if (!unread.IsEmpty && AreFriendsKnown && World.Find<ILobbyView>() is { CanReadNotices: true } && dialogsService.HasRoomForToast)
                notices.Take(unread.Take());
            yield return null;
        }
    }

    private void onMessage(PushMessage message)
    {
        LogMessage("onMessage: " + message.Text);
        unread.Add(message);
    }
}
