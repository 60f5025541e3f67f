using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// The crosshair in the middle of the view. Its parts stand as far apart as the next bullet may stray, whatever the player does. It changes
/// its colour over an enemy, and says when the enemy is out of reach or still protected.
/// </summary>
public sealed class CrosshairsMonitor : CharacterMonitor
{
    /// <summary>The parts are made below it.</summary>
    public SceneObject? crosshair;

    public Image? center;
    public SceneObject? AlertCantFire;

    /// <summary>How far the enemy is out of reach.</summary>
    public Label? DistanceCantFire;

    /// <summary>Fills while the weapon gets ready for its first shot.</summary>
    public Image? ChargeIndicator;

    public SceneObject? InvincibleEnemy;
    public Color targetColor = new(0.94f, 0.28f, 0.24f);

    private CrosshairPicture? picture;
    private CharacterLocomotion? locomotion;
    private Item? item;
    private Color defaultColor = Color.White;

    /// <summary>The crosshair itself is on show, so what stands behind it doesn't count.</summary>
    public bool IsOnShow { get; set; }

    /// <summary>False when there is an enemy in the sights whom the weapon can't harm from here.</summary>
    public bool IsInReach => AlertCantFire is not { IsActive: true };

    /// <summary>Draws the crosshair of a held item anew, as after the player chose another.</summary>
    public void UpdateCrosshair(Item shown)
    {
        item = shown;
        if (crosshair is null || (shown.crosshair ?? World.Content.Load<CrosshairData>("WeaponsAccessories/Crosshairs/Cross")) is not { } data)
            return;
        defaultColor = data.DefaultColor;
        picture ??= new CrosshairPicture(crosshair.Transform, center);
        picture.Show(data);
    }

    protected override void OnAttachCharacter(SceneObject? character)
    {
        (locomotion, item) = (character?.Get<CharacterLocomotion>(), null);
        if (character?.Get<Inventory>()?.Held is { } held)
            OnEquip(held, 0);
    }

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.WillEquipItem, OnEquip);
    }

    protected override void PoolUpdate()
    {
        if (locomotion is not { Camera: { } camera } || item is null || !item.Exists())
            return;
        var isShown = !locomotion.IsDead && (!locomotion.IsAiming || locomotion.IsSprinting || item.showCrosshairsOnAim || GameSettings.Instance.IsStaticWeaponEnabled);
        crosshair?.SetActive(isShown);
        var (distance, enemy) = (0f, (SceneObject?)null);
        var isTarget = !IsOnShow && FindTarget(camera, locomotion, out distance, out enemy);
        ShowReach(isTarget, distance, enemy);
        Draw(camera, isTarget ? targetColor : defaultColor);
        ChargeIndicator?.FillAmount = camera.Get<AutoFireWeapon>()?.ChargePercent ?? 0;
    }

    private void ShowReach(bool isTarget, float distance, SceneObject? enemy)
    {
        var beyond = isTarget && item!.Action is ShootableWeapon gun ? distance - gun.CurrentFiringDistance : 0;
        AlertCantFire?.SetActive(beyond > 0);
        if (beyond > 0)
            DistanceCantFire?.Text = string.Create(CultureInfo.InvariantCulture, $"{beyond:F1}m");
        InvincibleEnemy?.SetActive(isTarget && beyond <= 0 && enemy?.GetInParents<CharacterHealth>() is { IsTimerInvincible: true });
    }

    private void Draw(CameraController camera, Color color)
    {
        // The picture's own angle: the view takes a moment to widen for a sprint.
        var angle = camera.Get<Camera>()?.fieldOfView ?? camera.fieldOfView;
        var stray = item!.Action is ShootableWeapon gun ? gun.CurrentSpread / 360 / MathF.Tan(float.DegreesToRadians(angle / 2)) * World.Module<CameraModule>().ScreenSize.Y / 2 : 0;
        picture?.Draw(item.quadrantOffset, Math.Max(0, stray - item.quadrantOffset), color);
    }

    /// <summary>The enemy in the middle of the view. In the first battle everything that can be shot at counts as one.</summary>
    private bool FindTarget(CameraController camera, CharacterLocomotion own, out float distance, out SceneObject? enemy)
    {
        (distance, enemy) = (0, null);
        if (own.Get<CharacterLayerManager>() is not { } layers || !Bullet.TryHit(camera.LookPosition, camera.LookForward, own.Owner, out var hit))
            return false;
        (distance, enemy) = (hit.Distance, hit.Object);
        if ((layers.EnemyLayers & (1 << enemy.Layer)) == 0)
            return false;
        if (UserDBManager.WasInited && !UserDBManager.user.Current.isBattleTutorialFinished)
            return enemy.Tag != "TutorialUI";
        // Outside a match everything on those layers may be shot at.
        if (own.Get<UserInfoTraker>() is not { } self)
            return true;
        return enemy.GetInParents<UserInfoTraker>() is { } info && !info.IsTeamate(self.GetTeam());
    }

    private void OnEquip(Item equipped, int slot)
    {
        if (equipped.IsDominantItem)
            UpdateCrosshair(equipped);
    }
}
