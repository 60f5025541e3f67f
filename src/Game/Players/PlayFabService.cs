using System.Diagnostics.CodeAnalysis;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Players;

/// <inheritdoc cref="IPlayFabService"/>
[InjectionAlias(typeof(IPlayFabService))]
public sealed partial class PlayFabService : Service, IPlayFabService
{
    [Inject] private IPlayerDataService _playerDataService = null!;
    [Inject] private IPushNotificationsService pushNotificationsService = null!;
    [Inject] private ApplicationSettings applicationSettings = null!;

    public event Action<Credentials>? OnRealtimeToken;

    public bool IsOnline => Backend.IsLoggedIn && ProfileState.Current.Stage is ProfileStage.Here or ProfileStage.Guest && PhotonAuthToken is not null;

    public string? PlayFabId => Backend.AccountId;

    public string? AvatarUrl => null;

    protected override IReadOnlyList<NotificationType> ObservedNotifications { get; } =
    [
        NotificationType.PlayFabUpdateName, NotificationType.PlayFabUpdateAvatarUrl, NotificationType.PlayFabSaveUserData,
        NotificationType.PlayFabUpdateLocalStatistic, NotificationType.OnFriendsListUpdate,
    ];

    private PlayerBackend Backend => World.Module<PlayerBackend>();

    private BackendClient Client => Backend.Client;

    /// <inheritdoc cref="PlayerBackend.OwnId"/>
    public static string? OwnId => PlayerBackend.OwnId;

    /// <inheritdoc cref="PlayerBackend.TryGetOwnId"/>
    public static bool TryGetPlayFabId([NotNullWhen(true)] out string? id) => PlayerBackend.TryGetOwnId(out id);

    protected override void OnNotification(NotificationType notificationType, NotificationParams? notificationParams)
    {
        switch (notificationType, notificationParams?.GetData)
        {
            case (NotificationType.PlayFabUpdateName, string name):
                UpdateUserName(name);
                break;
            case (NotificationType.PlayFabUpdateAvatarUrl, string url):
                UpdateUserAvatarUrl(url);
                break;
            case (NotificationType.PlayFabSaveUserData, byte[] bytes):
                SaveUserData(bytes);
                break;
            case (NotificationType.PlayFabUpdateLocalStatistic, object[] and [string name, int value]):
                SetLocalPlayerStatistic(name, value);
                break;
            case (NotificationType.OnFriendsListUpdate, _) when notificationParams is UpdateFriendsNotificationParams friend:
                MirrorFriend(friend);
                break;
        }
    }

    /// <summary>The value of an answer, or null after a line in the log.</summary>
    private T? ValueOrLog<T>(BackendResult<T> answer) where T : class
    {
        if (!answer.IsSuccess)
            LogError("{0}", answer.Error);
        return answer.Value;
    }
}
