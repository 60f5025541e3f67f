using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>
/// Lets keyboard and mouse work the controls on the screen, and takes the pointer while a living player fights. While the controls are hidden,
/// as on the walk between two waves, it still reads the menu keys and keeps the pointer, because a click beside the window would leave the
/// game.
/// </summary>
public sealed class ControlKeys : DIBehaviour
{
    /// <summary>Held this long, the key of the last weapon opens the list of all.</summary>
    private const float ListDelay = 0.25f;

    /// <summary>Seconds without a turn after which the next one counts as a new one.</summary>
    private const float LookRest = 0.4f;

    /// <summary>Units of the look axes for one count of the mouse.</summary>
    public float mouseScale = 0.02f;

    [Inject] private readonly IDialogsService views = null!;

    private readonly FreshKeys held = new();
    private VirtualControlsManager? controls;
    private FightFocus? focus;
    private bool hasPointer, hasBegun;
    private bool isFiring, isAiming, isStabbing, isChoosingEmoticon, isListOpen;
    private double listTime, lookTime, clickTime, triggerTime;

    /// <summary>x to the right, y ahead, each -1, 0 or 1. Keys that contradict each other are none.</summary>
    public Vector2 Walk { get; private set; }

    public bool IsSprinting { get; private set; }

    /// <summary>The way of the mouse in this frame in units of the look axes: as far as the hand moved, however large the window is.</summary>
    public Vector2 Look { get; private set; }

    /// <summary>The mouse button that aims is held.</summary>
    public bool IsHoldingAim => isAiming;

    /// <summary>The player's character lives, and nothing lies over the fight.</summary>
    public bool IsFighting { get; private set; }

    /// <summary>Call it once a frame, before anybody reads the controls.</summary>
    internal void Take()
    {
        if (controls is null || focus is null)
            return;
        var isOnMatch = focus.IsOnMatch;
        // Between two lives the pointer is free, but Tab still shows the standings, and Space begins the next life.
        World.Module<PointerModule>().AreKeysCommands = isOnMatch;
        TakeMenus(focus, isOnMatch);
        var isAlive = isOnMatch && controls.Locomotion is { IsDead: false, IsActiveAndEnabled: true };
        IsFighting = isAlive && controls.Owner.IsActiveInHierarchy;
        // Who holds the keys that walk while the level still loads begins the match walking.
        if (IsFighting && Change(ref hasBegun, true))
            held.TakeSteps();
        if (IsFighting)
            TakeFight(controls);
        else
            LetGo(isWaiting: isOnMatch);
        // Another key may have chosen meanwhile, and the list is gone before its own comes up.
        TakePointer(isAlive && !isChoosingEmoticon && !(isListOpen && controls.IsChoosingWeapon));
    }

    /// <summary>The emoticons were clicked: the pointer goes back to the fight, though their key may still be held.</summary>
    internal void EndEmoticons() => held.Forget(Key.E);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        controls = Get<VirtualControlsManager>();
        focus = new FightFocus(World, views);
        World.Module<KeysModule>().Add(this);
    }

    protected override void OnDestroy()
    {
        World.Module<KeysModule>().Remove(this);
        World.Module<PointerModule>().AreKeysCommands = false;
        TakePointer(false);
        base.OnDestroy();
    }

    /// <summary>Reads the keys that work for a dead player too.</summary>
    private void TakeMenus(FightFocus focus, bool isOnMatch)
    {
        if (focus.IsShowingStandings && !Input.IsHeld(Key.Tab))
        {
            focus.IsShowingStandings = false;
            if (GameModeManager.CurrentGameMode is not { CurrentGameState: GameState.Finish })
                CloseMatchInfo();
        }
        if (!isOnMatch)
        {
            // Escape closes the menu that it opened, but not the result of a match, and Enter agrees to go back there.
            if (focus.IsMatchInfoOnTop && GameModeManager.CurrentGameMode is not { CurrentGameState: GameState.Finish } && (Input.TakePress(Key.Escape) || Input.TakePress(Key.Enter)))
                CloseMatchInfo();
            return;
        }
        if (Input.TakePress(Key.Tab))
        {
            focus.IsShowingStandings = true;
            controls!.OnScoreButtonDown();
        }
        else if (!focus.IsShowingStandings && !RangeVisit.IsOpen && Input.TakePress(Key.Escape))
        {
            // The range has no menu: there Escape leads back to the lobby.
            controls!.OnMenuButtonClick();
        }
        else if (Input.TakePress(Key.Enter))
        {
            controls!.OnChatClick();
        }
    }

    private void TakeFight(VirtualControlsManager controls)
    {
        Walk = new Vector2(Axis(Key.A, Key.D), Axis(Key.S, Key.W));
        IsSprinting = held.Holds(Key.LeftShift);
        TakeLook(controls);
        TakeWeapon(controls);
        TakeLists(controls);
        if (Input.IsPressed(Key.Space))
            controls.OnButtonClickJump();
        Strike(Key.R, controls.ReloadButton);
        Strike(Key.V, controls.InspectButton);
        Strike(Key.H, controls._buttonMedkit);
        Strike(Key.J, controls._buttonAdrenalin);
        Strike(Key.G, controls.GrenadeButton?.Button);
        if (Input.IsPressed(Key.X))
            controls.Character?.Get<DoubleTapSwitcher>()?.Activate();
        for (var key = Key.D1; key <= Key.D7; key++)
            if (Input.IsPressed(key))
                controls.Equip(key - Key.D1);
    }

    private void TakeLook(VirtualControlsManager controls)
    {
        // Pixels of the window are counts of the mouse.
        Look = hasPointer ? Input.PointerDelta * World.Module<CameraModule>().PixelScale * mouseScale : Vector2.Zero;
        if (Look == Vector2.Zero)
            return;
        if (Time.Since(lookTime) > LookRest)
            controls.Touchpad?.TellPress();
        lookTime = Time.Now;
    }

    private void TakeWeapon(VirtualControlsManager controls)
    {
        // What is pressed over a list of emoticons or weapons has chosen there, and neither fires nor aims afterwards.
        if (!hasPointer)
            held.ForgetNewButtons();
        // On a slow machine, both the end of this click and the next one arrive a long frame later.
        if (Input.Fingers.Count > 0 && (isChoosingEmoticon || isListOpen))
            clickTime = Time.Now + 2 * Time.Delta;
        // The click there may have been a double one. Whoever goes on holding the second half wants to shoot.
        var doubleClick = World.Module<PointerModule>().DoubleClickSeconds;
        if (Input.IsPressed(MouseButton.Left))
            triggerTime = Time.Since(clickTime) < doubleClick ? Time.Now + doubleClick : 0;
        if (Change(ref isFiring, hasPointer && held.Holds(MouseButton.Left) && Time.Now >= triggerTime))
            controls.Fire(isFiring);
        if (Change(ref isStabbing, held.Holds(Key.F)))
            controls.Stab(isStabbing);
        if (!Change(ref isAiming, hasPointer && held.Holds(MouseButton.Right)))
            return;
        if (!isAiming)
            controls.DisableAim();
        else if (!controls.IsAiming)
            controls.AimButton?.Click();
    }

    private void TakeLists(VirtualControlsManager controls)
    {
        if (Change(ref isChoosingEmoticon, held.Holds(Key.E)))
            NamedEvents.Execute(controls.Character!, CharacterEvents.ShowEmoticons, isChoosingEmoticon);
        if (Input.IsPressed(Key.Q))
        {
            controls.Locomotion?.GetAbility<EquipPrevious>()?.Start();
            listTime = Time.Now + ListDelay;
        }
        if (Change(ref isListOpen, held.Holds(Key.Q) && Time.Now >= listTime))
            controls.ShowWeapons(isListOpen);
    }

    /// <summary>Releases everything, as if all fingers and keys had come up, but chooses nothing from an open list.</summary>
    /// <param name="isWaiting">For the next life or wave, with nothing over the fight: whoever holds the keys that walk begins it walking.</param>
    private void LetGo(bool isWaiting)
    {
        if (isWaiting)
            held.ForgetAllButSteps();
        else
            held.Forget();
        (Walk, Look, IsSprinting) = (Vector2.Zero, Vector2.Zero, false);
        if (Change(ref isFiring, false))
            controls!.Fire(false);
        if (Change(ref isStabbing, false))
            controls!.Stab(false);
        if (Change(ref isAiming, false))
            controls!.DisableAim();
        if (Change(ref isChoosingEmoticon, false) && controls!.Character is { } character)
            NamedEvents.Execute(character, CharacterEvents.DropEmoticons);
        if (Change(ref isListOpen, false))
            controls!.DropWeapons();
    }

    private void TakePointer(bool isWanted)
    {
        if (!Change(ref hasPointer, isWanted))
            return;
        Input.IsPointerCaptured = isWanted;
        if (!isWanted)
            controls?.ForgetPresses();
    }

    private void CloseMatchInfo()
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.GameInfoScreen, instant: false));
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.ZombieGameInfoScreen, instant: false));
    }

    private int Axis(Key less, Key more) => (held.Holds(more) ? 1 : 0) - (held.Holds(less) ? 1 : 0);

    private static void Strike(Key key, Button? button)
    {
        if (Input.IsPressed(key) && button is { IsActiveAndEnabled: true })
            button.Click();
    }

    private static bool Change(ref bool state, bool to)
    {
        var isChange = state != to;
        state = to;
        return isChange;
    }
}
