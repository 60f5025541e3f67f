using System.Numerics;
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

    private const float GlideSeconds = 0.6f;

    public List<CameraSettings> _lobbyCameras = [];

    /// <summary>Where the player's character stands.</summary>
    public Transform? lobby_character_container;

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
        Subscribe(NotificationType.SelectLobbyCamera, OnSelectLobbyCamera);
        Subscribe(NotificationType.ResetPlayerSkin, (_, _) => DressCharacter());
        Subscribe(NotificationType.OnEquipToLobbyDraw, (_, _) => LobbyCharacterModelView.Instance?.ReloadManWeapons());
        Subscribe(NotificationType.ChangeTabOnMenuWidget, (_, _) => LobbyCharacterModelView.Instance?.ReloadManWeapons());
        var user = UserDBManager.user.Current;
        if (!user.is_resolution_change)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MainMenuWidget, ViewCreationOptions.DisplayWithoutAnimation));
        user.is_resolution_change = false;
        if (!user.isMetaTutorialFinished && views.IsBuilt(ViewName.MetaTutorialDialog))
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MetaTutorialDialog, ViewCreationOptions.NoShroud));
        PhotonPool.StaticReinitPool();
        if (lobby_character_container.Exists())
            World.StartRoutine(LobbyCharacterModelView.LoadLobbyCharacterModel(lobby_character_container));
        Dispatch(NotificationType.PlayUISound, PlaySoundNotificationParams.Create(UISoundType.OpenLobby));
        Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(UIMusicType.LobbyDefaultMusic));
    }

    private static void DressCharacter()
    {
        LobbyCharacterModelView.Instance?.LoadSkinForLobbyPlayer();
        LobbyCharacterModelView.Instance?.ReloadManWeapons();
    }

    /// <summary>Lets a camera begin where another one stands and find its own place.</summary>
    private static void Glide(Camera camera, Camera from)
    {
        var (eye, place) = (camera.Transform, camera.Transform.Parent);
        var (position, rotation) = (from.Transform.Position, from.Transform.Rotation);
        if (place is not null)
            (position, rotation) = (place.ToLocal(position), Quaternion.Inverse(place.Rotation) * rotation);
        Tween.Stop(camera);
        Tween.Value(camera, 0, 1, GlideSeconds, part =>
        {
            eye.LocalPosition = Vector3.Lerp(position, Vector3.Zero, part);
            eye.LocalRotation = Quaternion.Slerp(rotation, Quaternion.Identity, part);
        }, Ease.InOutCubic);
    }

    private void OnSelectLobbyCamera(NotificationType type, NotificationParams? notificationParams)
    {
        if (notificationParams is SelectLobbyCameraParams chosen)
            ActivateCamera(chosen.Type);
        LobbyCharacterModelView.Instance?.ReloadManWeapons();
    }

    /// <summary>A view that the scene doesn't have leaves the last one on.</summary>
    private void ActivateCamera(LobbyCameraType type)
    {
        if (_lobbyCameras.Find(view => view.CameraType == type && view.Camera.Exists()) is not { Camera: { } chosen })
            return;
        var last = _lobbyCameras.Find(view => view.Camera.Exists() && view.Camera.Owner.IsActive)?.Camera;
        foreach (var view in _lobbyCameras)
        {
            view.Camera.SafeGetSceneObject().SafeSetActive(view.CameraType == type);
            foreach (var thing in view.CameraContent)
                thing.SafeSetActive(view.CameraType == type);
        }
        if (last is not null && last != chosen)
            Glide(chosen, last);
    }
}
