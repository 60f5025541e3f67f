using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Directs the lobby's scene.</summary>
public sealed class MainMenu : DIBehaviour
{
    private static readonly PerWorld<bool> finished = new();
    private static readonly PerWorld<bool> watched = new();

    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly UiSystemSettings views = null!;

    /// <summary>The last match reached its result.</summary>
    public static ref bool matchWasFinished => ref finished.Value;

    /// <summary>After the last match the player watched an advertisement for more reward.</summary>
    public static ref bool doubleRewardWatched => ref watched.Value;

    protected override void OnCreate()
    {
        // The scene can be looked at without the game.
        if (App.HasInstance)
            base.OnCreate();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        _gameSettings.canGetLocalNotification = true;
        var user = UserDBManager.user.Current;
        if (!user.is_resolution_change)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MainMenuWidget, ViewCreationOptions.DisplayWithoutAnimation));
        user.is_resolution_change = false;
        if (!user.isMetaTutorialFinished && views.IsBuilt(ViewName.MetaTutorialDialog))
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MetaTutorialDialog, ViewCreationOptions.NoShroud));
        PhotonPool.StaticReinitPool();
        Dispatch(NotificationType.PlayUISound, PlaySoundNotificationParams.Create(UISoundType.OpenLobby));
        Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(UIMusicType.LobbyDefaultMusic));
    }
}
