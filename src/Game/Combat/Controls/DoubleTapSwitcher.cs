using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Does what the player has chosen for a double tap on the right half of the screen. Belongs to the local player's character; on other
/// players' characters it removes itself.
/// </summary>
public sealed class DoubleTapSwitcher : Component
{
    public DoubleTapAction _action;

    /// <summary>The first battle teaches the action, which then becomes the player's setting.</summary>
    public bool isTutorial;

    /// <summary>Seconds between the two taps.</summary>
    private const float _doubleTapDelay = 0.2f;

    private CharacterLocomotion? _characterLocomotion;
    private ItemSetManager? _itemSetManager;
    private UserInfoTraker? _userInfoTraker;
    private VirtualControlsManager? _vcm;
    private double _firstTapTime;
    private bool _firstTapTimeToZero;

    public event Action? OnDoubleTapAction;

    /// <summary>
    /// A finger came down on the right half in this frame, whatever it came down on. The mouse is free only while it chooses from a list, and has a
    /// key for this.
    /// </summary>
    public bool IsTap()
    {
        var fingers = Input.Fingers;
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i] is { IsNew: true, Id: not Finger.MouseId })
                return fingers[i].Position.X > World.Module<CameraModule>().ScreenSize.X / 2;
        return false;
    }

    public void FingerTap()
    {
        if (Time.Since(_firstTapTime) < 0)
            return;
        if (_firstTapTimeToZero)
            (_firstTapTime, _firstTapTimeToZero) = (0, false);
        if (Time.Since(_firstTapTime) < _doubleTapDelay)
            Activate();
        else
            _firstTapTime = Time.Now;
    }

    /// <summary>Does what a double tap does. Nothing happens without controls on the screen.</summary>
    public void Activate()
    {
        if (FindControls() is not { } controls)
            return;
        OnDoubleTapAction?.Invoke();
        switch (_action)
        {
            case DoubleTapAction.Granade:
                ThrowGrenade();
                break;
            case DoubleTapAction.Heal:
                controls.Heal();
                break;
            case DoubleTapAction.WeaponSwitch:
                SwitchWeapon();
                break;
            default:
                _action = DoubleTapAction.None;
                break;
        }
    }

    protected override void OnEnable()
    {
        if (Get<PhotonView>() is { RoomView: not null, IsOwnedByLocalPlayer: false })
        {
            this.Destroy();
            return;
        }
        FindControls();
        _characterLocomotion = Get<CharacterLocomotion>();
        _itemSetManager = Get<ItemSetManager>();
        _userInfoTraker = Get<UserInfoTraker>();
        _action = (DoubleTapAction)UserDBManager.user.Current.doubleTapAction;
    }

    protected override void OnFrame()
    {
        if (IsTap() && IsFighting)
            FingerTap();
    }

    /// <summary>On menus, on the death screen and on the walk to the next wave a tap means something else.</summary>
    private bool IsFighting => FindControls()?.Keys is not { IsFighting: false } && Get<PlayerInput>() is not { AllowLookVector: false };

    private VirtualControlsManager? FindControls() => _vcm = _vcm.Exists() ? _vcm : World.Find<VirtualControlsManager>(evenInactive: true);

    private void ThrowGrenade()
    {
        if (_itemSetManager is not { } sets || Get<Inventory>() is not { } inventory)
            return;
        var set = sets.GetItemSetIndexByWeaponClass(WeaponClass.Grenade, 0);
        if (set == -1 || set == sets.ActiveItemSetIndex[0] || inventory.GetItem(0, ItemType.Of(WeaponClass.Grenade)) is null
            || sets.GetCurrentActiveItemType(0) is { WeaponClass: WeaponClass.Knife })
            return;
        if (_userInfoTraker is { HasGrenade: true })
            _characterLocomotion?.GetAbility<EquipUnequip>()?.StartEquipUnequip(set, force: true);
    }

    private void SwitchWeapon()
    {
        if (_characterLocomotion?.GetAbility<EquipPrevious>() is not { } previous)
            return;
        if (isTutorial)
        {
            var user = UserDBManager.user.Current;
            user.doubleTapAction = (int)DoubleTapAction.WeaponSwitch;
            user.Save();
            previous.SetTutorialValues();
        }
        previous.Start();
        (_firstTapTimeToZero, _firstTapTime) = (true, Time.Now + _doubleTapDelay);
    }
}
