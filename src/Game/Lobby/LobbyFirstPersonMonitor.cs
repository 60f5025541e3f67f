using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>
/// The screen over the lobby's first-person view: a press on it uses the weapon, also while the finger drags the view along. Follows the
/// panel in which the weapon's accessories are chosen.
/// </summary>
public sealed class LobbyFirstPersonMonitor : DIBehaviour, IPointerDown, IPointerUp, IDrag
{
    /// <summary>Reference pixels that crosshair and scope rise by above an open panel.</summary>
    private const float PanelHeight = 290;

    private const float RiseSeconds = 0.2f;

    /// <summary>How fast the view is calm again after a shot: what is left to go after a second is e^-SettleSpeed.</summary>
    private const float SettleSpeed = 4;

    /// <summary>How far the view turns from the targets, in degrees.</summary>
    private static readonly Vector2 Reach = new(38, 22);

    /// <summary>Crosshair, marks of hits and scope.</summary>
    public SceneObject? sights;

    /// <summary>Degrees that a finger turns the view by on one reference pixel.</summary>
    public float sensitivity = 0.06f;

    private LobbyPlayerInspect? player;

    /// <summary>Degrees to the left and up, where the finger left the view.</summary>
    private Vector2 view;

    private bool _pressed, _inspectBlur, isAiming;

    private CrosshairsMonitor? Crosshair => sights?.GetInChildren<CrosshairsMonitor>();

    private LobbyPlayerInspect? Player => player = player.Exists() ? player : World.Find<LobbyPlayerInspect>();

    /// <summary>Presses of the left button use the weapon; the other buttons do what they do in a match.</summary>
    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        _pressed |= pointer.Button == MouseButton.Left;
        EndBlur();
        if (pointer.Button == MouseButton.Right)
            Player?.Aim(isAiming = true);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        _pressed &= pointer.Button != MouseButton.Left;
        if (pointer.Button == MouseButton.Right)
            DisableAim();
    }

    void IDrag.OnDrag(PointerEvent pointer)
    {
        if (World.Find<CameraController>() is not { Character: { } character } camera)
            return;
        camera.Turn(pointer.Delta * sensitivity);
        // The player stands at the firing line and can't turn away from the targets.
        var body = character.Get<CharacterLocomotion>()!;
        view = Vector2.Clamp(new Vector2(body.Yaw, camera.Pitch), -Reach, Reach);
        (body.Yaw, camera.Pitch) = (view.X, view.Y);
    }

    /// <summary>Shows the weapon before a blurred range.</summary>
    public void OnInspectButtonClick()
    {
        DisableAim();
        if (Player is not { MeleeWeapon: false, CanUseInspect: true } holder)
            return;
        holder.Inspect();
        SetBlur(true);
    }

    public void OnAimButtonClick()
    {
        EndBlur();
        Player?.Aim(isAiming = !isAiming);
    }

    public void DisableAim()
    {
        isAiming = false;
        Player?.Aim(false);
    }

    /// <inheritdoc cref="LobbyPlayerInspect.UpdateModelByType"/>
    public void UpdateModelByType(WeaponAccessoriesType type, int accesId)
    {
        Player?.UpdateModelByType(type, accesId);
        if (type == WeaponAccessoriesType.Crosshairs)
            RedrawCrosshair();
    }

    /// <inheritdoc cref="LobbyPlayerInspect.ResetAccesories"/>
    public void ResetAccesories()
    {
        Player?.ResetAccesories();
        RedrawCrosshair();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.SetCustomizePanelState, (_, data) =>
        {
            if (data is SetCustomizePanelStateParams { State: var state })
                FollowPanel(state);
        });
    }

    protected override void OnDisable()
    {
        _pressed = false;
        DisableAim();
    }

    protected override void OnFrame()
    {
        // Like a held button: drawing the weapon ends the aim, or comes before it.
        if (isAiming)
            Player?.Aim(true);
        if (_inspectBlur && Player is not { IsInspecting: true })
            EndBlur();
        if (!_pressed)
            SettleView();
        else if (Crosshair is not { IsInReach: false })
            Player?.Fire();
    }

    /// <summary>Moves the view back after the recoil, since the player can't hold against it here.</summary>
    private void SettleView()
    {
        if (World.Find<CameraController>() is not { Character: { } character } camera)
            return;
        var (body, share) = (character.Get<CharacterLocomotion>()!, 1 - MathF.Exp(-SettleSpeed * Time.Delta));
        (body.Yaw, camera.Pitch) = (float.Lerp(body.Yaw, view.X, share), float.Lerp(camera.Pitch, view.Y, share));
    }

    private void FollowPanel(CustomizePanel.State state)
    {
        Player?.ResetCustomizeStates();
        DisableAim();
        _inspectBlur = false;
        switch (state)
        {
            case CustomizePanel.State.Charms:
                Player?.ActivateCharmCustomizeState();
                break;
            case CustomizePanel.State.Crosshairs:
                Player?.ActivateCrosshairsCustomizeState();
                break;
            case CustomizePanel.State.Reticles:
                OnAimButtonClick();
                Player?.ActivateReticleCustomizeState();
                break;
        }
        // Don't shoot while the player chooses accessories.
        World.Find<CameraController>()?.Get<AutoFireWeapon>()?.HoldsFire = state != CustomizePanel.State.None;
        if (sights is null)
            return;
        // A charm and a paint are looked at without anything before them.
        sights.SetActive(state is not (CustomizePanel.State.Charms or CustomizePanel.State.WeaponSkins));
        sights.GetInChildren<CrosshairsMonitor>(evenInactive: true)?.IsOnShow = state != CustomizePanel.State.None;
        var height = state is CustomizePanel.State.None or CustomizePanel.State.WeaponSkins ? 0 : PanelHeight;
        Tween.Stop(sights);
        if (sights.IsActiveInHierarchy)
            Tween.Value(sights, sights.Transform.LocalPosition.Y, height, RiseSeconds, Rise, Ease.OutCubic);
        else
            Rise(height);
    }

    private void Rise(float height) => sights!.Transform.LocalPosition = sights.Transform.LocalPosition with { Y = height };

    private void RedrawCrosshair()
    {
        if (Player?.Get<Inventory>()?.Held is { } held)
            Crosshair?.UpdateCrosshair(held);
    }

    private void EndBlur()
    {
        if (_inspectBlur)
            SetBlur(false);
    }

    /// <summary>Blurs the range and hides the crosshair while the player looks at the weapon.</summary>
    private void SetBlur(bool isBlurred)
    {
        _inspectBlur = isBlurred;
        sights?.SetActive(!isBlurred);
        Dispatch(NotificationType.BlurRangeCamera, new NotificationParams(isBlurred));
    }
}
