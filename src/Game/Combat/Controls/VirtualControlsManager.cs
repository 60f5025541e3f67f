using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>
/// The controls on the match's screen. They steer the character whose view the camera shows, and are hidden while there is none.
/// </summary>
public sealed partial class VirtualControlsManager : DIBehaviour
{
    private const string AimState = "Fire2";

    /// <summary>Seconds between two taps that switch the weapon.</summary>
    private const float _doubleTapDelay = 0.5f;

    /// <summary>Shown while the player aims.</summary>
    public SceneObject? _aimOutline;

    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private readonly Dictionary<string, VirtualControl> m_NameVirtualControlsMap = [];
    private readonly Dictionary<string, bool> m_NameVirtualStateMap = [];
    private readonly EventListener ears = new();
    private SceneObject? cameraObject;
    private double _firstTapTime;
    private bool _firstTapTimeToZero;

    public SceneObject? Character { get; private set; }

    /// <summary>The character's; null while there is none.</summary>
    public CharacterLocomotion? Locomotion { get; private set; }

    /// <summary>Keyboard and mouse; null where only fingers and clicks count.</summary>
    public ControlKeys? Keys { get; private set; }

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

    /// <summary>The aim is switched on, by the button or by the mouse.</summary>
    public bool IsAiming => m_NameVirtualStateMap.GetValueOrDefault(AimState);

    /// <summary>The way of the mouse in this frame in units of the look axes, exactly as far as the hand moved.</summary>
    public Vector2 MouseLook => Keys?.Look ?? Vector2.Zero;

    /// <exception cref="ArgumentException">The name is taken.</exception>
    public void RegisterVirtualControl(string inputName, VirtualControl control) => m_NameVirtualControlsMap.Add(inputName, control);

    public void UnregisterVirtualControl(string inputName) => m_NameVirtualControlsMap.Remove(inputName);

    /// <summary>A press of "Jump", "Reload", "Inspect" or "Grenade" is reported once only, to the first that asks.</summary>
    public bool GetButton(string name, ButtonAction action)
    {
        if (!m_NameVirtualStateMap.TryGetValue(name, out var isOn))
            return m_NameVirtualControlsMap.TryGetValue(name, out var control) && control.GetButton(action);
        if (isOn && name is "Jump" or "Reload" or "Inspect" or "Grenade")
            m_NameVirtualStateMap[name] = false;
        return isOn;
    }

    public float GetAxis(string name) => m_NameVirtualControlsMap.TryGetValue(name, out var control) ? control.GetAxis(name) : 0;

    public void OnButtonClickAim() => SetAim(!IsAiming);

    public void DisableAim()
    {
        if (m_NameVirtualStateMap.ContainsKey(AimState))
            SetAim(false);
    }

    public void OnButtonClickJump() => m_NameVirtualStateMap["Jump"] = true;

    public void OnButtonClickReload() => m_NameVirtualStateMap["Reload"] = true;

    public void OnButtonClickInspect() => m_NameVirtualStateMap["Inspect"] = true;

    /// <summary>Nothing: the grenade's control acts by itself.</summary>
    public void OnButtonClickGrenade() { }

    public void OnMenuButtonClick() => ShowMatchInfo(MatchInfoScreen.TypeOpen.Pause);

    public void OnScoreButtonDown() => ShowMatchInfo(MatchInfoScreen.TypeOpen.MatchStats);

    /// <summary>Opens the chat, also by its key, but only where there is somebody to talk to.</summary>
    public void OnChatClick()
    {
        if (ChatButton is { Owner.IsActiveInHierarchy: false })
            return;
        var at = ChatButton?.Transform.Position ?? Vector3.Zero;
        new PlayerReactionData(new Vector3(at.X + 150, at.Y, 0)).Show();
    }

    /// <summary>A tap on the ground; the second of two goes back to the last weapon.</summary>
    public void FingerTap()
    {
        var now = Time.Now;
        if (now - _firstTapTime < 0)
            return;
        if (_firstTapTimeToZero)
            (_firstTapTime, _firstTapTimeToZero) = (0, false);
        if (now - _firstTapTime >= _doubleTapDelay || Locomotion?.GetAbility<EquipPrevious>() is not { } previous)
        {
            _firstTapTime = now;
            return;
        }
        previous.Start();
        (_firstTapTimeToZero, _firstTapTime) = (true, now + _doubleTapDelay);
    }

    internal void Fire(bool isHeld)
    {
        if (FireButton?.Owner.GetInParents<FireButton>() is not { } fire)
            return;
        if (isHeld)
            fire.OnPointerDown();
        else
            fire.OnPointerUp();
    }

    internal void Stab(bool isHeld) => KnifeButton?.Owner.GetInParents<UseKnifeButton>()?.HoldKey(isHeld);

    /// <summary>Neither shot nor stab follows any more for a press that is over.</summary>
    internal void ForgetPresses()
    {
        FireButton?.Owner.GetInParents<FireButton>()?.ForgetPress();
        KnifeButton?.Owner.GetInParents<UseKnifeButton>()?.ForgetPress();
    }

    /// <summary>The list of weapons lies open.</summary>
    internal bool IsChoosingWeapon => SwitchWeaponButton?.GetInChildren<SwithWeaponPopup>(evenInactive: true) is { IsShown: true };

    internal void ShowWeapons(bool isShown) => SwitchWeaponButton?.GetInChildren<SwithWeaponPopup>(evenInactive: true)?.HoldKey(isShown);

    internal void DropWeapons() => SwitchWeaponButton?.GetInChildren<SwithWeaponPopup>(evenInactive: true)?.Drop();

    /// <param name="set">An item set, counted from 0.</param>
    internal void Equip(int set)
    {
        // Also when it is in the hand already: the open list must not take another one afterwards.
        DropWeapons();
        Locomotion?.GetAbility<EquipUnequip>()?.StartEquipUnequip(set, force: true);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Keys = Get<ControlKeys>();
        // A layout that can't be read leaves the controls where a new player finds them.
        VirtualControlElementBase.Apply(Owner, ControlsLayout.Read(ControlsLayout.Default));
        if (UserDBManager.WasInited && playerDataService.InputSettings is { } layout)
            VirtualControlElementBase.Apply(Owner, layout);
        Subscribe(NotificationType.OnBuyInventoryItemInGame, (_, _) => UpdateConsumables());
        Owner.SetActive(false);
        if (World.Find<CameraController>() is not { } camera)
        {
            Log.Error($"Error: The UI element {Owner.Name} cannot find a character.");
            return;
        }
        cameraObject = camera.Owner;
        NamedEvents.Register(cameraObject, CharacterEvents.CameraAttachCharacter, OnAttachCharacter);
        OnAttachCharacter(camera.Character);
    }

    protected override void OnEnable() => UpdateConsumables();

    protected override void OnDestroy()
    {
        if (cameraObject is not null)
            NamedEvents.Unregister(cameraObject, CharacterEvents.CameraAttachCharacter, OnAttachCharacter);
        Leave();
        base.OnDestroy();
    }

    private void OnAttachCharacter(SceneObject? character)
    {
        if (character == Character)
            return;
        Leave();
        Character = character;
        if (character is not null)
        {
            ears.Hear(character, CharacterEvents.EquipUnequipItems, OnEquipUnequipItems);
            ears.Hear(character, CharacterEvents.Death, OnDeath);
            ears.Hear(character, CharacterEvents.Respawn, OnRespawn);
            if (character.Get<PlayerInput>() is not { } input)
            {
                Log.Error($"The character {character.Name} has no input component.");
                return;
            }
            input.RegisterVirtualControlsManager(this);
            Locomotion = character.Get<CharacterLocomotion>();
        }
        Owner.SetActive(character is not null);
    }

    private void Leave()
    {
        ears.Stop();
        if (Character.Exists())
            Character.Get<PlayerInput>()?.UnregisterVirtualControlsManager(this);
        (Character, Locomotion) = (null, null);
    }

    private void SetAim(bool isOn)
    {
        m_NameVirtualStateMap[AimState] = isOn;
        _aimOutline?.SetActive(isOn);
    }

    private void ShowMatchInfo(MatchInfoScreen.TypeOpen type)
    {
        switch (GameModeManager.CurrentGameMode)
        {
            case TeamDeathmatchGameMode match:
                var result = new TeamDeathMatchModeResult { TeamPoints = match.TeamPoints, PlayersInfos = match.playerGameInfos };
                Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
                    ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(type, result)));
                break;
            case ZombieGameMode:
                Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ZombieGameInfoScreen));
                break;
            case not null when type == MatchInfoScreen.TypeOpen.Pause:
                // The training has no menu, only a panel for leaving the game. It opens a frame later, so that it doesn't react to the same
                // key.
                CallLater(LeavePanel.Show, 0);
                break;
        }
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        DisableAim();
        StopConsumables();
    }

    private void OnRespawn() => AllowConsumables();

    private void OnEquipUnequipItems(Item? unequipped, Item? equipped)
    {
        if (KeepsAim(unequipped) || KeepsAim(equipped))
            return;
        // While the mouse button is held, the player aims with the next gun as soon as it is drawn.
        if (Keys is not { IsHoldingAim: true })
            DisableAim();
        Locomotion?.GetAbility<Aim>()?.Stop(force: true);

        // After a grenade or the knife the player gets the same gun back, and goes on aiming.
        static bool KeepsAim(Item? item) => item is { weaponClass: WeaponClass.Grenade or WeaponClass.Knife };
    }
}
