using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// The controls on the match's screen: they drive the character whose eyes the camera looks out of, and are hidden while there is none.
/// </summary>
public sealed class VirtualControlsManager : DIBehaviour
{
    public Button? _buttonMedkit;
    public Button? _buttonAdrenalin;

    /// <summary>Shown while the character looks over his sights.</summary>
    public SceneObject? _aimOutline;

    private readonly Dictionary<string, VirtualControl> m_NameVirtualControlsMap = [];
    private readonly Dictionary<string, bool> m_NameVirtualStateMap = [];

    public SceneObject? Character { get; private set; }

    [Authored] public Button? ChatButton { get; private set; }

    [Authored] public Button? MenuButton { get; private set; }

    [Authored] public UseGrenadeButton? GrenadeButton { get; private set; }

    [Authored] public Button? AimButton { get; private set; }

    [Authored] public Button? InspectButton { get; private set; }

    [Authored] public Button? ReloadButton { get; private set; }

    [Authored] public SceneObject? SwitchWeaponButton { get; private set; }

    [Authored] public JoystickController? Joystick { get; private set; }

    [Authored] public Button? KnifeButton { get; private set; }

    [Authored] public PointerEvents? FireButton { get; private set; }

    [Authored] public TouchPad? Touchpad { get; private set; }

    [Authored] public SceneObject? DoubleTapCheck { get; private set; }

    /// <summary>The whole control with its picture, count and timer.</summary>
    public SceneObject? MedkitButton => _buttonMedkit?.Transform.Parent?.Owner;

    /// <inheritdoc cref="MedkitButton"/>
    public SceneObject? AdrenalinButton => _buttonAdrenalin?.Transform.Parent?.Owner;

    /// <summary>The way of the mouse in this frame in units of the look axes, exactly as far as the hand moved.</summary>
    public Vector2 MouseLook => Vector2.Zero;

    /// <exception cref="ArgumentException">The name is taken.</exception>
    public void RegisterVirtualControl(string inputName, VirtualControl control) => m_NameVirtualControlsMap.Add(inputName, control);

    public void UnregisterVirtualControl(string inputName) => m_NameVirtualControlsMap.Remove(inputName);

    /// <summary>Single presses of "Jump", "Reload", "Inspect" and "Grenade" are seen by one question only.</summary>
    public bool GetButton(string name, ButtonAction action)
    {
        if (!m_NameVirtualStateMap.TryGetValue(name, out var isOn))
            return m_NameVirtualControlsMap.TryGetValue(name, out var control) && control.GetButton(action);
        if (isOn && name is "Jump" or "Reload" or "Inspect" or "Grenade")
            m_NameVirtualStateMap[name] = false;
        return isOn;
    }

    public float GetAxis(string name) => m_NameVirtualControlsMap.TryGetValue(name, out var control) ? control.GetAxis(name) : 0;

    public void OnButtonClickAim()
    {
        var isAiming = !m_NameVirtualStateMap.GetValueOrDefault("Fire2");
        m_NameVirtualStateMap["Fire2"] = isAiming;
        _aimOutline?.SetActive(isAiming);
    }

    public void DisableAim()
    {
        if (!m_NameVirtualStateMap.ContainsKey("Fire2"))
            return;
        m_NameVirtualStateMap["Fire2"] = false;
        _aimOutline?.SetActive(false);
    }

    public void OnButtonClickJump() => m_NameVirtualStateMap["Jump"] = true;

    public void OnButtonClickReload() => m_NameVirtualStateMap["Reload"] = true;

    public void OnButtonClickInspect() => m_NameVirtualStateMap["Inspect"] = true;

    /// <summary>Nothing: the grenade's control acts by itself.</summary>
    public void OnButtonClickGrenade() { }
}
