using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Fires as long as it is held. With automatic fire it is only shown for weapons that don't fire by themselves.</summary>
public sealed class FireButton : CharacterMonitor
{
    /// <summary>What is seen of it.</summary>
    public SceneObject? _buttonContent;

    /// <summary>
    /// Takes presses only while the weapon fires by itself. Otherwise the pad behind takes them, which shoots and turns the view.
    /// </summary>
    public Graphic? face;

    [Inject] private readonly GameSettings _gameSettings = null!;

    private AutoFireWeapon? _autoFireWeapon;
    private ItemSetManager? _itemSetManager;

    public void OnPointerDown() => Hold(true);

    public void OnPointerUp() => Hold(false);

    /// <summary>Whether a screen point lies on the button.</summary>
    public bool IsOverlapVector2(Vector2 point) => Transform is RectTransform area && area.ContainsScreenPoint(point);

    protected override void OnAttachCharacter(SceneObject? character)
    {
        _itemSetManager = character?.Get<ItemSetManager>();
        _autoFireWeapon = CameraObject?.Get<AutoFireWeapon>();
    }

    protected override void PoolUpdate()
    {
        if (face is not null && face.CatchesPointer != _gameSettings.IsAutoFireEnabled)
            face.CatchesPointer = _gameSettings.IsAutoFireEnabled;
        _buttonContent?.SetActive(!_gameSettings.IsAutoFireEnabled || _itemSetManager?.GetCurrentActiveItemType(0) is { WeaponClass: WeaponClass.Knife or WeaponClass.Heavy });
    }

    /// <summary>What was pressed too early fires nothing later: the player has turned to something else.</summary>
    internal void ForgetPress()
    {
        if (_autoFireWeapon.Exists())
            _autoFireWeapon.ForgetPress();
    }

    protected override void OnDisable()
    {
        Hold(false);
        ForgetPress();
        base.OnDisable();
    }

    private void Hold(bool isHeld)
    {
        if (_autoFireWeapon.Exists())
            _autoFireWeapon.ForceFire = isHeld;
        if (_buttonContent is not null)
            _buttonContent.Transform.LocalScale = new Vector3(isHeld ? 0.9f : 1);
    }
}
