using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The panel under an inspected weapon where its accessories are tried on, bought and equipped. After a death it is a small shop.</summary>
public sealed partial class CustomizePanel : DIBehaviour
{
    public CustomizeMenu? content;

    /// <summary>Lies behind the panel while it is a shop.</summary>
    public SceneObject? customize_panel_bg;

    /// <summary>Tabs of what a weapon may have, and of the shop.</summary>
    public SceneObject? charmButton, crosshairButton, reticleButton, skinButton, ingame_button;

    /// <summary>Reference pixels: where the panel hangs while it is closed and open, under a weapon and as a shop.</summary>
    public float _closePositionY, _openPositionY, _ingame_close_position_y, _ingame_open_position_y;

    public float _timeOpenClose = 0.2f;
    public Ease _easeType = Ease.OutCubic;

    [Inject] private readonly IPlayerDataService _player_data_service = null!;
    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly INetService net_service = null!;

    private State _current_state;
    private bool _is_open;
    private WeaponUpgradeRecord? _weapon_upgrade_record;
    private InspectDialog? _inspect_dialog;

    /// <summary>The player doesn't own the weapon, and can try things on it but not equip them.</summary>
    private bool isForceLock;

    private TapsBeside? taps;

    public enum State
    {
        None = 0,
        Charms = 1,
        Crosshairs = 2,
        Reticles = 3,
        WeaponSkins = 4,
        IngameShop = 5,
    }

    /// <summary>Open as the shop between two lives.</summary>
    public bool IsShopOpen { get; private set; }

    /// <summary>Open under a weapon.</summary>
    public bool IsOpen => _is_open;

    private RectTransform Rect => (RectTransform)Transform;

    private WeaponRecord? Weapon => _weapon_upgrade_record?.weaponRecord;

    /// <summary>Opens for a weapon, or without one as the shop.</summary>
    public void Open(WeaponUpgradeRecord? weapon_upgrade_record)
    {
        // It may be opened before it ever came to life.
        App.Inject(this);
        _weapon_upgrade_record = weapon_upgrade_record;
        if (Weapon is { } weapon)
            OpenFor(weapon);
        else
            OpenShop();
    }

    /// <summary>Slides away and drops what was only tried on.</summary>
    public void Close()
    {
        Leave();
        Slide(_current_state == State.IngameShop ? _ingame_close_position_y : _closePositionY);
    }

    /// <summary>Without motion.</summary>
    public void CloseImmidiate()
    {
        Leave();
        Tween.Stop(this);
        ChangeAnchoredPos(_ingame_close_position_y);
    }

    /// <param name="state">A <see cref="State"/>.</param>
    public void OnClickTopPanelButton(int state)
    {
        if (!_is_open)
            return;
        _current_state = (State)state;
        Announce(_current_state);
        ResetWeaponSkin();
        ShowSkins(_current_state == State.WeaponSkins);
    }

    public void SetActiveApplyButtonObject(bool isActive)
    {
        applyAccesButton?.Owner.SetActive(isActive);
        applySkinButton?.Owner.SetActive(isActive);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _inspect_dialog = Transform.Parent?.Owner.Get<InspectDialog>();
        SetActiveApplyButtonObject(false);
    }

    protected override void OnDestroy()
    {
        taps?.IsHeard = false;
        ShowsShop(false);
        if (_is_open && App.HasInstance)
        {
            Announce(State.None);
            ResetWeaponSkin();
        }
        base.OnDestroy();
    }

    private void OpenFor(WeaponRecord weapon)
    {
        _current_state = State.Crosshairs;
        _is_open = true;
        isForceLock = !UserDBManager.userInventory.HasItem(weapon.idItem);
        charmButton.SafeSetActive(weapon.defaultCharmItemId > 0);
        crosshairButton.SafeSetActive(weapon.defaultCrosshairItemId > 0);
        reticleButton.SafeSetActive(weapon.defaultReticleItemId > 0);
        skinButton.SafeSetActive(weapon.defaultSkinItemId > 0);
        ingame_button.SafeSetActive(false);
        LoadWeaponSkinItemsWithoutRank();
        // Its event lists what belongs to it.
        content?.Choose(_current_state);
        Slide(_openPositionY).OnEnd(() => (taps ??= new TapsBeside(Rect, Close)).IsHeard = true);
    }

    private void Leave()
    {
        customize_panel_bg.SafeSetActive(false);
        var wasOpen = _is_open;
        _is_open = false;
        ShowsShop(false);
        taps?.IsHeard = false;
        SetActiveApplyButtonObject(false);
        if (!wasOpen)
            return;
        ShowSkins(false);
        Announce(State.None);
        _inspect_dialog?.ResetAccesories();
        ResetWeaponSkin();
    }

    private void Announce(State state) => Dispatch(NotificationType.SetCustomizePanelState, SetCustomizePanelStateParams.Get(_weapon_upgrade_record, state));

    private Tween Slide(float to)
    {
        Tween.Stop(this);
        return Tween.Value(this, Rect.AnchoredPosition.Y, to, _timeOpenClose, ChangeAnchoredPos, _easeType);
    }

    private void ChangeAnchoredPos(float y) => Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = y };
}
