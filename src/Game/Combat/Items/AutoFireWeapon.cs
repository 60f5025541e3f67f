using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// Pulls the trigger for the local player: while the fire button is held and, with automatic fire, at every enemy in reach that is in the
/// sights.
/// </summary>
public sealed class AutoFireWeapon : StateBehavior
{
    /// <summary>Seconds for which a press that comes before the weapon is ready still counts.</summary>
    private const float PressMemory = 0.18f;

    /// <summary>The fire button is held. A press is remembered for a moment, until a shot follows.</summary>
    public bool ForceFire
    {
        get;
        set
        {
            if (value && !field)
                pressEnd = Time.Now + PressMemory;
            field = value;
        }
    }

    /// <summary>Stops automatic fire while the player is busy with something else.</summary>
    [NotAuthored] public bool HoldsFire;

    [Inject] private readonly GameSettings _gameSettings = null!;

    private readonly EventListener ears = new();
    private CharacterLocomotion? _characterLocomotion;
    private CharacterLayerManager? _characterLayerManager;
    private UserInfoTraker? _characterInfo;
    private Inventory? inventory;
    private double pressEnd;
    private float _firingDistance, _firingDistanceOnAim, _delayBeforeFire, _chargeValue;
    private bool _useAutoFire;

    /// <summary>How much of the time that the weapon takes before its first shot has passed, 0 to 1.</summary>
    public float ChargePercent => _delayBeforeFire > 0 ? _chargeValue / _delayBeforeFire : 0;

    /// <summary>No shot follows any more for a press that is over.</summary>
    internal void ForgetPress() => pressEnd = 0;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Hear(Owner, CharacterEvents.CameraAttachCharacter, OnAttachCharacter);
        Enabled = false;
    }

    protected override void OnDestroy()
    {
        OnAttachCharacter(null);
        base.OnDestroy();
    }

    protected override void PoolUpdate()
    {
        var state = GameModeManager.CurrentGameMode?.CurrentGameState ?? GameState.Play;
        if (state == GameState.Finish)
        {
            Enabled = false;
            return;
        }
        var assist = Get<AimAssist>();
        if (!_characterLocomotion.Exists() || !_useAutoFire || HoldsFire || state == GameState.Paused)
        {
            assist?.Target = null;
            ForgetPress();
            return;
        }
        var enemy = _gameSettings.IsAutoFireEnabled || _gameSettings.IsAimAssistEnabled ? FindEnemyInSights(_characterLocomotion) : null;
        assist?.Target = _gameSettings.IsAimAssistEnabled && enemy?.Get<Health>() is { } health && health.IsAlive() ? enemy : null;
        if (ForceFire || Time.Now < pressEnd || (_gameSettings.IsAutoFireEnabled && enemy is not null))
            Charge(_characterLocomotion);
        else
            _chargeValue = Math.Max(0, _chargeValue - Time.Delta / 3);
    }

    private void Charge(CharacterLocomotion character)
    {
        if (character.IsActive<EquipUnequip>() || character.GetAbility<Use>() is not { } use)
            return;
        if (!use.IsActive && !use.CanStartAbility())
        {
            // The player may have taken the empty gun out again.
            if (inventory?.Held?.Action is ShootableWeapon { IsDry: true } gun)
                character.GetAbility<EquipUnequip>()?.FallBackFrom(gun);
            return;
        }
        _chargeValue += Time.Delta;
        if (_chargeValue < _delayBeforeFire)
            return;
        _chargeValue = 0;
        if (use.Repeat())
            ForgetPress();
    }

    /// <summary>The enemy in the middle of the view. Null for a team mate, and for one who is out of reach or still protected.</summary>
    private SceneObject? FindEnemyInSights(CharacterLocomotion character)
    {
        if (_characterLayerManager is not { } layers || character.Camera is not { } camera)
            return null;
        var distance = character.IsAiming ? _firingDistanceOnAim : _firingDistance;
        if (!Bullet.TryHit(camera.LookPosition, camera.LookForward, character.Owner, out var hit, distance, layers.VisibleLayers))
            return null;
        var thing = hit.Object;
        var isEnemy = (layers.EnemyLayers & (1 << thing.Layer)) != 0
            && (thing.GetInParents<UserInfoTraker>() is not { } info || _characterInfo is null || !info.IsTeamate(_characterInfo.GetTeam()))
            && thing.GetInParents<CharacterHealth>() is not { IsTimerInvincible: true };
        return isEnemy ? thing.GetInParents<Health>()?.Owner ?? thing : null;
    }

    private void OnAttachCharacter(SceneObject? character)
    {
        ears.Stop();
        _characterLocomotion = character?.Get<CharacterLocomotion>();
        _characterLayerManager = character?.Get<CharacterLayerManager>();
        _characterInfo = character?.Get<UserInfoTraker>();
        inventory = character?.Get<Inventory>();
        (ForceFire, pressEnd, _chargeValue, _useAutoFire) = (false, 0, 0, false);
        Enabled = character is not null;
        if (character is null)
            return;
        ears.Hear(character, CharacterEvents.WillEquipItem, OnWillEquipItem);
        ears.Hear(character, CharacterEvents.Respawn, OnRespawn);
        if (inventory?.Held is { } held)
            OnWillEquipItem(held, 0);
    }

    private void OnWillEquipItem(Item item, int slot)
    {
        if (slot != 0)
            return;
        _useAutoFire = item.Action is ShootableWeapon or MeleeWeapon;
        if (!_useAutoFire || item.Get<WeaponSettings>()?.WeaponUpgradeRecord is not { } record)
            return;
        _firingDistance = record.firingDistance * _gameSettings.weapon_range_multiplier;
        _firingDistanceOnAim = record.firingDistanceOnAim * _gameSettings.weapon_aim_range_multiplier;
        _delayBeforeFire = record.delayBeforeFiring;
    }

    private void OnRespawn() => (ForceFire, pressEnd) = (false, 0);
}
