using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>
/// The player's first-person view in the lobby: holds one weapon, fires it at targets and turns it before the eyes. The character stands
/// still, and no room knows of it.
/// </summary>
public sealed class LobbyPlayerInspect : DIBehaviour
{
    /// <summary>Targets for guns, and the dummy for knives.</summary>
    public SceneObject? ShootTargetManager, MeleeTarget;

    /// <summary>Clothes of the first-person arms.</summary>
    public SkinPlayer? clothes;

    private Item? _currentItem;
    private WeaponRecord? weaponRecord;
    private int countKill;
    private bool _canFire = true;

    /// <summary>The view shows the weapon's charm, and comes near once the weapon is turned.</summary>
    private bool looksAtCharm, isNear;

    /// <summary>A knife is in hand.</summary>
    public bool MeleeWeapon => _currentItem is { weaponClass: WeaponClass.Knife };

    public bool IsInspecting => Ability<Inspect>() is { IsActive: true };

    public bool CanUseInspect => Ability<Inspect>()?.CanStartAbility() == true;

    /// <summary>Takes a weapon in hand, with the looks that the player chose. A weapon that is held already stays.</summary>
    /// <param name="idWeaponUpgrade">A level of the weapon; 0 and unknown ones change nothing.</param>
    public void CreateWeapon(int idWeaponUpgrade)
    {
        if (Get<Inventory>() is not { } inventory || DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade) is not { weaponRecord: { } weapon } level)
            return;
        DressArms();
        countKill = 0;
        weaponRecord = weapon;
        if (_currentItem.Exists())
        {
            _currentItem.Get<WeaponFX>()?.ResetToDefault();
            if (_currentItem.Get<WeaponSettings>()?.WeaponUpgradeRecord?.id == idWeaponUpgrade)
                return;
            inventory.DropItem(_currentItem);
        }
        _currentItem = inventory.AddWeapon(level);
        if (_currentItem is not null)
        {
            Adorn(_currentItem, level);
            if (_currentItem.Type.Ammunition is { } rounds)
            {
                // Before the character's first frame it carries nothing, so say what it begins with.
                inventory.DefaultLoadout = [new ItemAmount(rounds, float.PositiveInfinity), new ItemAmount(_currentItem.Type, 1)];
                inventory.PickupItemType(rounds, float.PositiveInfinity, -1, immediate: true, forceEquip: false);
            }
            inventory.PickupItemType(_currentItem.Type, 1, -1, immediate: false, forceEquip: true);
        }
        ShowTargets();
    }

    public void RemoveCurrentWeapon()
    {
        if (_currentItem.Exists())
            Get<Inventory>()?.DropItem(_currentItem);
        _currentItem = null;
        ShowTargets();
    }

    /// <summary>Uses the held weapon once.</summary>
    public void Fire()
    {
        if (_canFire && Ability<EquipUnequip>() is not { IsActive: true })
            Ability<Use>()?.Start();
    }

    /// <summary>Over the sights, or from the hip.</summary>
    public void Aim(bool isAiming)
    {
        if (isAiming)
            Ability<Aim>()?.Start();
        else
            Ability<Aim>()?.Stop(force: true);
    }

    /// <summary>Turns the weapon before the player's eyes.</summary>
    public void Inspect()
    {
        Aim(false);
        Ability<Inspect>()?.Start();
    }

    /// <summary>Back from choosing accessories.</summary>
    public void ResetCustomizeStates()
    {
        _canFire = true;
        looksAtCharm = false;
        Ability<Inspect>()?.Stop(force: true);
    }

    /// <summary>Holds the weapon so that its charm is seen.</summary>
    public void ActivateCharmCustomizeState()
    {
        _canFire = false;
        looksAtCharm = true;
        Ability<Inspect>()?.Start();
    }

    public void ActivateCrosshairsCustomizeState() => _canFire = false;

    public void ActivateReticleCustomizeState() => _canFire = false;

    /// <summary>Tries an accessory on.</summary>
    /// <param name="type">Skins are shown by a notification of their own.</param>
    /// <param name="accesId">Of its record; a counter of kills goes by its item.</param>
    public void UpdateModelByType(WeaponAccessoriesType type, int accesId)
    {
        if (type == WeaponAccessoriesType.StatTrak)
            _currentItem?.Get<WeaponCustomize>()?.UpdateStatTrak(accesId);
        else
            _currentItem?.Get<WeaponCustomize>()?.UpdateAccessoriesByType(type, accesId);
    }

    /// <summary>Shows the accessories that the player has equipped again.</summary>
    public void ResetAccesories() => _currentItem?.Get<WeaponCustomize>()?.ResetModel();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ShootTargetWasDestroyed, (_, _) => _currentItem?.Get<WeaponFX>()?.SetFXIntensivity(++countKill));
        Subscribe(NotificationType.ChangeViewWeaponSkin, (_, data) =>
        {
            if (data?.GetData is object[] { Length: >= 2 } chosen && (int)chosen[0] == weaponRecord?.id)
                _currentItem?.Paint((int)chosen[1] is > 0 and var skin ? skin : DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(weaponRecord.id)?.skinId ?? 0);
        });
    }

    protected override void OnFirstFrame() => World.Find<CameraController>()?.AttachCharacter(Owner);

    protected override void OnFrame()
    {
        var comesNear = looksAtCharm && !IsInspecting;
        if (comesNear == isNear)
            return;
        isNear = comesNear;
        Get<CharacterLocomotion>()?.SwitchState("Charm", isNear);
    }

    private T? Ability<T>() where T : Ability => Get<CharacterLocomotion>()?.GetAbility<T>();

    private void Adorn(Item item, WeaponUpgradeRecord level)
    {
        item.Paint(UserDBManager.userWeapons.GetRecordByWeaponId(level.idWeapon)?.skinId ?? 0);
        item.Owner.Add<WeaponCustomize>().Init(level);
        WeaponFX.PutOn(item, level.weaponRecord);
    }

    private void ShowTargets()
    {
        ShootTargetManager.SafeSetActive(_currentItem.Exists());
        MeleeTarget.SafeSetActive(MeleeWeapon);
    }

    /// <summary>Like the player's own arms in a match; only the costumes worn there know their sleeves.</summary>
    private void DressArms()
    {
        var user = UserDBManager.user.Current;
        clothes?.SetSkin(SkinClass.Tshirts, user.GetIdSkinBySlot(SkinClass.Tshirts));
        clothes?.SetSkin(SkinClass.Gloves, user.GetIdSkinBySlot(SkinClass.Gloves));
        if (DBManager.skinTable.GetRecordById<SkinRecord>(user.GetIdSkinBySlot(SkinClass.Costumes)) is { } costume && ResourceWrapper.GetIngameCostume(costume.skinPrefab) is { } view)
            clothes?.CoverArms(view.sleeves, view.gloves);
    }
}
