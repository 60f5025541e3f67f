using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <content>The lobby's views.</content>
public sealed partial class MainMenu
{
    private const float GlideSeconds = 0.6f;

    /// <summary>Metres between two cameras above which nobody wants to fly along.</summary>
    private const float FarthestGlide = 25;

    /// <summary>Seconds in which the first-person view makes room for a panel.</summary>
    private const float FrameSeconds = 0.1f;

    /// <summary>How high the weapon's part of the picture begins while a scope's reticle is chosen.</summary>
    private const float ScopeLift = 0.35f;

    public List<CameraSettings> _lobbyCameras = [];

    /// <summary>Draws the weapon in the hands over the first-person view.</summary>
    public Camera? _firstPersonWeaponCamera;

    /// <summary>Where the first-person view looks while accessories are chosen below it: a lens shift, of which x and y count.</summary>
    public Vector3 _firstPersonCharmsCameraLens, _firstPersonCrosshairCameraLens, _firstPersonReticlesCameraLens;

    /// <summary>Where the lobby's camera stands while the player's side panel is open, seen from what it hangs on.</summary>
    public Vector3 _playerProfileLobbyCameraPos;

    /// <summary>Metres that the orbit's camera rises by while weapon skins are chosen below it.</summary>
    public float orbitCameraWeaponSkinPositionY;

    private CameraSettings? Find(LobbyCameraType type) => _lobbyCameras.FindLast(view => view.CameraType == type && view.Camera.Exists());

    private void SubscribeCameras()
    {
        foreach (var view in _lobbyCameras)
            view.DefaultPosition = view.Camera?.Transform.LocalPosition ?? default;
        Subscribe(NotificationType.DisableAllLobbyCameras, (_, _) => _lobbyCameras.ForEach(static view => view.Camera.SafeGetSceneObject().SafeSetActive(false)));
        Subscribe(NotificationType.SelectLobbyCamera, OnSelectLobbyCamera);
        Subscribe(NotificationType.OnCaseOpen, (_, _) => ShowCaseOpening(true));
        Subscribe(NotificationType.OnCaseClose, (_, _) => ShowCaseOpening(false));
        Subscribe(NotificationType.SetCustomizePanelState, SetCustomizePanelState);
        Subscribe(NotificationType.BlurRangeCamera, (_, data) => BlurRange(data?.GetData is true));
        var sidePanel = new SidePanelFollower(this, MakeRoomForPanel);
        Subscribe(NotificationType.OnPlayerProfileStartOpenClose, sidePanel.OnStart);
        Subscribe(NotificationType.OnPlayerProfileCompleteOpenClose, sidePanel.OnComplete);
    }

    private void MakeRoomForPanel(float closed)
    {
        if (Find(LobbyCameraType.LobbyCamera) is { Camera: { } camera } view)
            camera.Transform.LocalPosition = Vector3.Lerp(view.DefaultPosition, _playerProfileLobbyCameraPos, 1 - closed);
    }

    private void OnSelectLobbyCamera(NotificationType type, NotificationParams? notificationParams)
    {
        if (notificationParams is not SelectLobbyCameraParams chosen)
            return;
        ActivateCamera(chosen.Type, chosen.Data);
        if (LobbyCharacterModelView.Instance is not { } character)
            return;
        character.ReloadManWeapons();
        // When the view returns to the character, turn it to the front again.
        if (chosen.Type == LobbyCameraType.LobbyCamera)
            character.Transform.TweenAngles(Vector3.Zero, GlideSeconds);
    }

    /// <summary>A view that the scene doesn't have leaves the last one on.</summary>
    /// <param name="type">The view.</param>
    /// <param name="data">A <see cref="LobbyCameraType"/> that stays on beside it, or a <see cref="PlayerOrbitHeightType"/>.</param>
    private void ActivateCamera(LobbyCameraType type, object? data)
    {
        if (Find(type) is not { Camera: { } chosen } selected)
            return;
        var last = _lobbyCameras.Find(view => view.CameraType != type && view.Camera.Exists() && view.Camera.Owner.IsActive)?.Camera;
        var kept = data as LobbyCameraType?;
        foreach (var view in _lobbyCameras)
        {
            if (!view.Camera.Exists())
                continue;
            var isOn = view.CameraType == type || view.CameraType == kept;
            Tween.Stop(view.Camera);
            (view.Camera.Transform.LocalPosition, view.Camera.Transform.LocalRotation) = (view.DefaultPosition, Quaternion.Identity);
            foreach (var thing in view.CameraContent)
                thing.SafeSetActive(isOn);
            view.Camera.Owner.SetActive(isOn);
        }
        foreach (var thing in selected.CameraContent)
            thing.SafeSetActive(true);
        // Beside another view only the range is kept: a weapon that turns there isn't held as well.
        _firstPersonWeaponCamera?.Owner.SetActive(type == LobbyCameraType.FirstPersonCamera);
        if (data is PlayerOrbitHeightType height && Array.Find(selected.playerOrbitSettings, place => place.heightType == height) is { } framing)
            chosen.Transform.LocalPosition = framing.localCamPosition;
        if (last is not null && Vector3.Distance(last.Transform.Position, chosen.Transform.Position) < FarthestGlide)
            Glide(chosen, last);
    }

    /// <summary>Lets a camera begin where another one stands and find its own place.</summary>
    private static void Glide(Camera camera, Camera from)
    {
        var (eye, place) = (camera.Transform, camera.Transform.Parent);
        var goal = eye.LocalPosition;
        var (position, rotation) = (from.Transform.Position, from.Transform.Rotation);
        if (place is not null)
            (position, rotation) = (place.ToLocal(position), Quaternion.Inverse(place.Rotation) * rotation);
        Tween.Value(camera, 0, 1, GlideSeconds, part =>
        {
            eye.LocalPosition = Vector3.Lerp(position, goal, part);
            eye.LocalRotation = Quaternion.Slerp(rotation, Quaternion.Identity, part);
        }, Ease.InOutCubic);
    }

    private void BlurRange(bool isBlurred)
    {
        if (Find(LobbyCameraType.FirstPersonCamera)?.Camera?.Get<BackgroundBlur>() is { } blur)
            blur.Enabled = isBlurred;
    }

    /// <summary>Makes room in the first-person view for the panel in which accessories are chosen.</summary>
    private void SetCustomizePanelState(NotificationType type, NotificationParams? data)
    {
        if (data is not SetCustomizePanelStateParams { State: var state, WeaponUpgradeRecord: var upgrade } || _firstPersonWeaponCamera is not { } hands)
            return;
        var weapon = upgrade?.weaponRecord;
        BlurRange(state != CustomizePanel.State.None);
        hands.viewport = state == CustomizePanel.State.Reticles && weapon?.WeaponAim == WeaponAimType.X4 ? new Vector4(0, ScopeLift, 1, 1) : new Vector4(0, 0, 1, 1);
        // A sniper looks at the reticle itself, which fills the screen.
        hands.layerMask = state == CustomizePanel.State.Reticles && weapon?.WeaponClass == WeaponClass.SniperRifle ? 0 : World.Content.LayerMask("Overlay");
        switch (state)
        {
            case CustomizePanel.State.WeaponSkins:
                Select(LobbyCameraType.OrbitCamera, LobbyCameraType.FirstPersonCamera);
                if (Find(LobbyCameraType.OrbitCamera) is { Camera: { } orbitCamera } view)
                {
                    Tween.Stop(orbitCamera);
                    orbitCamera.Transform.LocalRotation = Quaternion.Identity;
                    orbitCamera.Transform.LocalPosition = view.DefaultPosition + new Vector3(0, orbitCameraWeaponSkinPositionY, 0);
                }
                break;
            case CustomizePanel.State.IngameShop:
                break;
            default:
                Select(LobbyCameraType.FirstPersonCamera);
                break;
        }
        // What stands before the evening hides the range.
        Find(LobbyCameraType.FirstPersonCamera)?.Camera?.Enabled = state != CustomizePanel.State.WeaponSkins;
        ShiftLens(hands, state switch
        {
            CustomizePanel.State.Charms => _firstPersonCharmsCameraLens,
            CustomizePanel.State.Crosshairs => _firstPersonCrosshairCameraLens,
            CustomizePanel.State.Reticles => _firstPersonReticlesCameraLens,
            _ => Vector3.Zero,
        });
    }

    private void Select(LobbyCameraType type, object? data = null) => Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(type, data));

    /// <summary>World and hands stay together.</summary>
    private void ShiftLens(Camera hands, Vector3 to)
    {
        var world = Find(LobbyCameraType.FirstPersonCamera)?.Camera;
        var (from, goal) = (hands.lensShift, new Vector2(to.X, to.Y));
        Tween.Stop(hands);
        Tween.Value(hands, 0, 1, FrameSeconds, part =>
        {
            hands.lensShift = Vector2.Lerp(from, goal, part);
            world?.lensShift = hands.lensShift;
        });
    }

    private void ShowCaseOpening(bool isOpening)
    {
        if (currentOpenWeaponFX.Exists())
            currentOpenWeaponFX.Destroy();
        currentOpenWeaponFX = isOpening && itemOrbitContainer?.Parent is { } place ? openWeaponFX?.Copy(place) : null;
        if (Find(LobbyCameraType.CaseCamera)?.Camera?.Get<BackgroundBlur>() is { } blur)
            blur.showsInView = isOpening;
        Find(LobbyCameraType.OrbitCamera)?.CameraCanvas.SafeSetActive(!isOpening);
        if (isOpening)
            orbit?.ResetRotation();
    }
}
