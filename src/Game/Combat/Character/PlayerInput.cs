using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Steers the local player's character by the controls on the screen, which keyboard and mouse work too. The character stands still without
/// controls, while this is switched off, and while it is dead.
/// </summary>
public sealed class PlayerInput : StateBehavior
{
    public const string Horizontal = "Horizontal";
    public const string Vertical = "Vertical";
    public const string MouseX = "Mouse X";
    public const string MouseY = "Mouse Y";

    /// <summary>A press that comes a moment too early, such as a jump just before the landing, still counts.</summary>
    private const float PressMemory = 0.12f;

    /// <summary>Until when each counts, and what the hand held or drew.</summary>
    private readonly Dictionary<Ability, (double End, Item? Held)> presses = [];
    private CharacterLocomotion? character;
    private VirtualControlsManager? controls;
    private bool isGameplayEnabled = true;
    private bool hasFingerRested = true;
    private long takenFrame = -1;

    /// <summary>Degrees for one unit of the look axes.</summary>
    public Vector2 LookSensitivity { get; set; } = new(3, 3);

    /// <summary>Off while something else turns the view.</summary>
    public bool AllowLookVector { get; set; } = true;

    /// <summary>How far this frame turned the view, in degrees: x to the right, y up.</summary>
    public Vector2 LookVector { get; private set; }

    /// <summary>The player's controls move the character.</summary>
    public bool IsSteering => IsActiveAndEnabled && isGameplayEnabled && controls is not null && character is { IsDead: false };

    public bool GetButton(string name, ButtonAction action) => controls.Exists() && controls.GetButton(name, action);

    public float GetAxis(string name) => controls.Exists() ? controls.GetAxis(name) : 0;

    /// <summary>Reads these controls from now on.</summary>
    public void RegisterVirtualControlsManager(VirtualControlsManager manager) => controls = manager;

    public void UnregisterVirtualControlsManager(VirtualControlsManager manager)
    {
        if (controls == manager)
            controls = null;
    }

    public override void PoolDispose()
    {
        (controls, isGameplayEnabled, AllowLookVector, LookVector) = (null, true, true, Vector2.Zero);
        presses.Clear();
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        character = Get<CharacterLocomotion>();
        Hear(Owner, CharacterEvents.EnableGameplayInput, OnEnableGameplayInput);
    }

    /// <summary>Reads the input once a frame, when the character first needs it.</summary>
    internal void Take()
    {
        if (takenFrame == Time.FrameCount || character is null || !IsActiveAndEnabled)
            return;
        takenFrame = Time.FrameCount;
        if (!IsSteering)
        {
            presses.Clear();
            (character.InputVector, LookVector) = (Vector2.Zero, Vector2.Zero);
            return;
        }
        TakeLook(character);
        // On a walk along given places the input doesn't steer.
        if (!character.IsActive<RailMovement>())
            character.InputVector = new Vector2(GetAxis(Horizontal), GetAxis(Vertical));
        // By index, as a list behind its interface allocates when it is gone through.
        for (var i = 0; i < character.Abilities.Count; i++)
            if (character.Abilities[i].InputName.Length > 0)
                TakeAbility(character.Abilities[i]);
    }

    private void TakeLook(CharacterLocomotion character)
    {
        var finger = new Vector2(GetAxis(MouseX), GetAxis(MouseY));
        // The finger was lifted, so its first position is a new start; only from its second one on there is a movement.
        var isFirst = hasFingerRested && finger != Vector2.Zero;
        hasFingerRested = finger == Vector2.Zero;
        if (isFirst)
            finger = Vector2.Zero;
        LookVector = AllowLookVector ? (finger + controls!.MouseLook) * LookSensitivity : Vector2.Zero;
        if (LookVector != Vector2.Zero)
            character.Camera?.Turn(LookVector);
    }

    private void TakeAbility(Ability ability)
    {
        if (ability.Input == AbilityInput.Hold)
        {
            if (GetButton(ability.InputName, ButtonAction.Held) == ability.IsActive)
                return;
            if (ability.IsActive)
                ability.Stop();
            else
                ability.Start();
            return;
        }
        var inventory = Get<Inventory>();
        if (GetButton(ability.InputName, ButtonAction.Pressed))
            presses[ability] = (Time.Now + PressMemory, inventory?.Held);
        if (!presses.TryGetValue(ability, out var press))
            return;
        // A reload is meant for the gun that was in the hand or on its way there, and for no other; nor for a full one.
        var isMeant = ability is not Reload || (inventory?.Held == press.Held && ability.CanStartAbility());
        // It waits until the gun is up, but not for one that comes by itself: whoever has fired his last round needs that to shoot.
        var isDrawing = ability is Reload && inventory?.Chosen == press.Held && character!.IsActive<EquipUnequip>();
        if (!isMeant || ability.Start() || (Time.Now >= press.End && !isDrawing))
            presses.Remove(ability);
    }

    private void OnEnableGameplayInput(bool isEnabled) => isGameplayEnabled = isEnabled;
}
