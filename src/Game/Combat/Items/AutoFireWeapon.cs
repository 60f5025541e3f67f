using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// Pulls the trigger of the player at this client, beside the camera that looks out of his eyes: while the fire button is held and, if
/// he chose so, at every enemy in reach that comes before the sights.
/// </summary>
public sealed class AutoFireWeapon : StateBehavior
{
    /// <summary>The fire button is held.</summary>
    [NotAuthored] public bool ForceFire;

    /// <summary>Nothing is shot at: the player has his mind on something else.</summary>
    [NotAuthored] public bool HoldsFire;

    [Inject] private readonly GameSettings _gameSettings = null!;

    private readonly EventListener ears = new();
    private CharacterLocomotion? _characterLocomotion;
    private CharacterLayerManager? _characterLayerManager;
    private UserInfoTraker? _characterInfo;
    private Inventory? inventory;
    private float _firingDistance, _firingDistanceOnAim, _delayBeforeFire, _chargeValue;
    private bool _useAutoFire;

    /// <summary>How much of the time that the weapon takes before its first shot has passed, 0 to 1.</summary>
    public float ChargePercent => _delayBeforeFire > 0 ? _chargeValue / _delayBeforeFire : 0;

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
            return;
        }
        var enemy = _gameSettings.IsAutoFireEnabled || _gameSettings.IsAimAssistEnabled ? FindEnemyInSights(_characterLocomotion) : null;
        assist?.Target = _gameSettings.IsAimAssistEnabled && enemy?.Get<Health>() is { } health && health.IsAlive() ? enemy : null;
        if (ForceFire || (_gameSettings.IsAutoFireEnabled && enemy is not null))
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
            // He may have taken it out again since it ran dry.
            if (inventory?.Held?.Action is ShootableWeapon { IsDry: true } gun)
                character.GetAbility<EquipUnequip>()?.FallBackFrom(gun);
            return;
        }
        _chargeValue += Time.Delta;
        if (_chargeValue < _delayBeforeFire)
            return;
        _chargeValue = 0;
        // The next shot is due in this frame, before the last one's use has noticed its end.
        if (use.IsActive && inventory?.Held?.Action is { IsReady: true, IsUnfinished: false })
            use.Stop(force: true);
        use.Start();
    }

    /// <summary>The one in the middle of the view, unless he is a friend, out of reach or under protection.</summary>
    private SceneObject? FindEnemyInSights(CharacterLocomotion character)
    {
        if (_characterLayerManager is not { } layers || character.Camera is not { } camera)
            return null;
        var distance = character.IsAiming ? _firingDistanceOnAim : _firingDistance;
        var room = new RayHits();
        var hits = room.Take(5);
        var count = Physics.RayCastAll(camera.LookPosition, camera.LookForward, hits, distance, layers.VisibleLayers);
        for (var i = 0; i < count; i++)
        {
            var thing = hits[i].Object;
            if (thing.Transform.IsBelow(character.Transform))
                continue;
            var isEnemy = (layers.EnemyLayers & (1 << thing.Layer)) != 0
                && (thing.GetInParents<UserInfoTraker>() is not { } info || _characterInfo is null || !info.IsTeamate(_characterInfo.GetTeam()))
                && thing.GetInParents<CharacterHealth>() is not { IsTimerInvincible: true };
            return isEnemy ? thing.GetInParents<Health>()?.Owner ?? thing : null;
        }
        return null;
    }

    private void OnAttachCharacter(SceneObject? character)
    {
        ears.Stop();
        _characterLocomotion = character?.Get<CharacterLocomotion>();
        _characterLayerManager = character?.Get<CharacterLayerManager>();
        _characterInfo = character?.Get<UserInfoTraker>();
        inventory = character?.Get<Inventory>();
        (ForceFire, _chargeValue, _useAutoFire) = (false, 0, false);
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

    private void OnRespawn() => ForceFire = false;
}
