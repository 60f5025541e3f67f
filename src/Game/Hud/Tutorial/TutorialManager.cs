using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// Leads a new player through ten lessons, each a thing to do: look, walk, shoot, change the weapon, aim, throw. The controls that a lesson
/// needs appear with it. Nothing is forbidden before its lesson, and what the player has done already counts.
/// </summary>
public sealed class TutorialManager : DIBehaviour
{
    /// <summary>Seconds that a lesson lasts at the least, or nobody could read it.</summary>
    private const float ReadingTime = 1.5f;

    /// <summary>Rounds beside the weapon at which new ones come.</summary>
    private const int FewRounds = 30;

    public SceneObject? weaponSwitchHighlight, weaponChooseHighlight, grenadeButtonHighlight;
    public TutorialWaypointManager? waypointsManager;
    public TutorialTargetsManager? targetsManager;
    public TutorialPathView? path;

    /// <summary>Sinks into the ground to open.</summary>
    public SceneObject? door;

    public float doorTimeClose = 0.5f;

    /// <summary>Its height while open and while shut.</summary>
    public float doorStartY = 414, doorEndY;

    /// <summary>Seconds from one showing of the weapon to the next, while the player hasn't moved yet.</summary>
    private const float InspectPause = 20;

    [Inject] private readonly IAnalyticsService analyticsService = null!;

    private readonly List<TutorialTarget> currentTargetList = [];
    private Action[] lessons = [];
    private TutorialWaypoint? currentWaypoint;
    private LocalPlayer? localPlayer;
    private Inventory? inventory;
    private GameScreen? gameScreen;
    private VirtualControlsManager? controls;
    private Action? endStep;

    /// <summary>Marks a control until it was used; what lies in the world has no marker meanwhile.</summary>
    private SceneObject? controlMark;

    private int awaitedWaypoint;
    private double stepStart, nextInspect;
    private bool isStepDone, showInspect;

    /// <summary>The control that the next lesson points at.</summary>
    private Transform? linkObj;

    /// <summary>The button alone comes back by itself with each frame.</summary>
    private SceneObject? FireControl => controls?.FireButton?.Owner.GetInParents<FireButton>()?.Owner;

    /// <summary>What the player has to reach or hit now; null while a lesson is about the controls.</summary>
    public Transform? Goal => currentTargetList.Count > 0 ? currentTargetList[0].Transform : currentWaypoint?.Transform;

    /// <summary>The lesson, from 1 on.</summary>
    public int CurrentStep { get; private set; }

    public void InitTutorial() => StartRoutine(SetUp());

    /// <param name="linkObject">The control that the next lesson points at, or null.</param>
    public void StartNextStep(Transform? linkObject)
    {
        endStep?.Invoke();
        (endStep, isStepDone, stepStart) = (null, false, Time.Now);
        if (++CurrentStep > lessons.Length)
        {
            EndTutorial();
            return;
        }
        Dispatch(NotificationType.ChangeBatteTutorialView, new NotificationParams(new object?[] { CurrentStep, linkObject }));
        lessons[CurrentStep - 1]();
        analyticsService.BattleTutorial(CurrentStep);
    }

    public void EndTutorial() => StartRoutine(Ending());

    /// <summary>The list of weapons is open: what glows now is the one to choose.</summary>
    public void OnSwitchPointerDown() => MarkControl(weaponChooseHighlight, controls?.SwitchWeaponButton?.Get<SwithWeaponPopup>()?.OtherWeapon);

    public void OnSwitchPointerUp() => MarkControl(weaponSwitchHighlight, controls?.SwitchWeaponButton);

    protected override void OnFrame()
    {
        if (showInspect && Time.Now >= nextInspect)
            ShowWeapon();
        // A player who misses a lot must not be left without ammunition.
        if (inventory.Exists() && inventory.Held?.Action is ShootableWeapon { Reserve: < FewRounds, ConsumableItemType: { } rounds })
            inventory.PickupItemType(rounds, FewRounds, -1, immediate: true, forceEquip: false);
    }

    /// <summary>
    /// Shows the weapon to the player. The hands may not be ready yet, so the press is repeated until they follow. After that the player
    /// controls the view again.
    /// </summary>
    private void ShowWeapon()
    {
        controls?.OnButtonClickInspect();
        if (localPlayer?.Get<CharacterLocomotion>()?.IsActive<Inspect>() == true)
            nextInspect = Time.Now + InspectPause;
    }

    private IEnumerator SetUp()
    {
        // His character brings all of it into sight before he is ready.
        while (!FindAll())
        {
            HideAll();
            yield return null;
        }
        HideAll();
        waypointsManager!.Init();
        waypointsManager.OnGetWaypoint += OnGetWaypoint;
        targetsManager!.Init();
        targetsManager.OnTargetDestroyed += OnTargetDestroyed;
        lessons = [Look, WalkToDoor, GoThroughDoor, TakePlace, Shoot, SwitchWeapon, Aim, ShootAiming, StopAiming, Throw];
        showInspect = true;
        Dispatch(NotificationType.ShowView,
            ShowViewNotificationParams.Get(ViewName.BattleTutorialDialog, ViewCreationOptions.NoShroud, new object?[] { 0, null, false }));
        MoveDoor(doorEndY);
        path?.Owner.SetActive(true);
        StartNextStep(null);
    }

    private bool FindAll()
    {
        gameScreen = World.Find<GameScreen>();
        localPlayer = World.Find<LocalPlayer>();
        controls = gameScreen?.VirtualControls?.Get<VirtualControlsManager>();
        inventory = localPlayer?.Get<Inventory>();
        return localPlayer is { IsReady: true } && controls is { Character: not null };
    }

    /// <summary>The lessons take the announcer's place.</summary>
    private void HideAll()
    {
        if (gameScreen is null || controls is null)
            return;
        foreach (var group in (SceneObject?[])[gameScreen.TimerGroup, gameScreen.HealthGroup, gameScreen.AmmoGroup, gameScreen.AnnouncerGroup])
            group?.SetActive(false);
        foreach (var control in (SceneObject?[])[controls.Joystick?.Owner, controls.MedkitButton, controls.GrenadeButton?.Owner, controls.ChatButton?.Owner,
            controls.MenuButton?.Owner, controls.AimButton?.Owner, controls.InspectButton?.Owner, controls.SwitchWeaponButton, controls.KnifeButton?.Owner,
            FireControl, controls.ReloadButton?.Owner, controls.DoubleTapCheck, controls.AdrenalinButton])
            control?.SetActive(false);
    }

    private void Look()
    {
        if (controls!.Touchpad is not { } pad)
            return;
        pad.OnFingerPress += End;
        endStep = () => pad.OnFingerPress -= End;

        void End() => FinishStep(controls.Joystick?.Transform.Children[0]);
    }

    private void WalkToDoor()
    {
        showInspect = false;
        controls!.Joystick?.Owner.SetActive(true);
        Await(1);
    }

    private void GoThroughDoor()
    {
        MoveDoor(doorStartY);
        Await(2);
    }

    private void TakePlace() => Await(3);

    private void Shoot()
    {
        path?.Owner.SetActive(false);
        MoveDoor(doorEndY);
        gameScreen!.HealthGroup?.SetActive(true);
        gameScreen.AmmoGroup?.SetActive(true);
        controls!.ReloadButton?.Owner.SetActive(true);
        FireControl?.SetActive(true);
        linkObj = controls.SwitchWeaponButton?.Transform;
        Raise(1, 2);
    }

    private void SwitchWeapon()
    {
        linkObj = null;
        controls!.SwitchWeaponButton?.SetActive(true);
        OnSwitchPointerUp();
        var list = controls.SwitchWeaponButton?.Get<SwithWeaponPopup>();
        list?.OnShown += OnListShown;
        var switcher = localPlayer!.Get<DoubleTapSwitcher>() ?? localPlayer.Owner.Add<DoubleTapSwitcher>();
        (switcher._action, switcher.isTutorial) = (DoubleTapAction.WeaponSwitch, true);
        inventory!.OnEquipItem += End;
        endStep = () =>
        {
            inventory.OnEquipItem -= End;
            list?.OnShown -= OnListShown;
            MarkControl(null, null);
        };

        void End(Item item, int slot) => FinishStep(controls.AimButton?.Transform);

        void OnListShown(bool isShown)
        {
            if (isShown)
                OnSwitchPointerDown();
            else
                OnSwitchPointerUp();
        }
    }

    private void Aim()
    {
        controls!.AimButton?.Owner.SetActive(true);
        StartRoutine(FinishWhen(7, () => controls.IsAiming, null));
    }

    private void ShootAiming()
    {
        linkObj = controls!.AimButton?.Transform;
        Raise(3, 4);
    }

    private void StopAiming()
    {
        linkObj = null;
        StartRoutine(FinishWhen(9, () => !controls!.IsAiming, controls!.GrenadeButton?.Transform));
    }

    /// <summary>Grenades only: the weapon's trigger is off.</summary>
    private void Throw()
    {
        if (World.Find<AutoFireWeapon>() is { } trigger)
            trigger.Enabled = false;
        controls!.GrenadeButton?.Owner.SetActive(true);
        controls.GrenadeButton?.SetActiveAmountText(false);
        MarkControl(grenadeButtonHighlight, controls.GrenadeButton?.Owner);
        if (controls.GrenadeButton is { } grenades)
        {
            grenades.OnUseGrenade += End;
            endStep = () => grenades.OnUseGrenade -= End;
        }
        // A grenade at the middle target mostly hits all three.
        Raise(6, 5, 7);

        void End()
        {
            MarkControl(null, null);
            MarkGoal();
        }
    }

    private IEnumerator FinishWhen(int step, Func<bool> isDone, Transform? link)
    {
        while (CurrentStep == step && !isDone())
            yield return null;
        if (CurrentStep == step)
            FinishStep(link);
    }

    /// <summary>Once for each step; the next one begins when this one could be read.</summary>
    private void FinishStep(Transform? link)
    {
        if (isStepDone)
            return;
        isStepDone = true;
        CallLater(() => StartNextStep(link), Math.Max(0, ReadingTime - Time.Since(stepStart)));
    }

    private void Await(int waypoint)
    {
        awaitedWaypoint = waypoint;
        currentWaypoint = waypointsManager!.SetCurrentWaypoint(waypoint);
        if (currentWaypoint is not null)
            path?.LeadTo(currentWaypoint.Transform.Position);
    }

    private void OnGetWaypoint(int number)
    {
        if (number != awaitedWaypoint || isStepDone)
            return;
        currentWaypoint?.DisableTarget();
        (currentWaypoint, awaitedWaypoint) = (null, 0);
        FinishStep(null);
    }

    private void Raise(params ReadOnlySpan<int> numbers)
    {
        foreach (var number in numbers)
            if (targetsManager!.ActivateTarget(number) is { } target)
                currentTargetList.Add(target);
        MarkGoal();
    }

    /// <summary>One marker at a time: several would leave open where to begin.</summary>
    private void MarkGoal()
    {
        foreach (var target in currentTargetList)
            target.SetActiveTargetEffect(controlMark is null && target == currentTargetList[0]);
    }

    private void OnTargetDestroyed(int number)
    {
        if (currentTargetList.RemoveAll(target => target.Number == number) == 0)
            return;
        MarkGoal();
        if (currentTargetList.Count == 0)
            FinishStep(linkObj);
    }

    private IEnumerator Ending()
    {
        UISoundType.TutorialBattleEnd.Play();
        targetsManager!.OnTargetDestroyed -= OnTargetDestroyed;
        UserDBManager.user.Current.isBattleTutorialFinished = true;
        UserDBManager.user.Current.Save();
        yield return Wait.Seconds(1);
        gameScreen?.Owner.SetActive(false);
        Dispatch(NotificationType.BattleTutorialFinished);
    }

    private void MoveDoor(float y) => door?.Transform.TweenLocalY(y, doorTimeClose);

    /// <summary>In the place of the last mark; null takes that away.</summary>
    private void MarkControl(SceneObject? template, SceneObject? control)
    {
        controlMark?.Destroy();
        controlMark = control is null ? null : template?.Copy(control.Transform);
        controlMark?.Transform.MoveToBack();
    }
}
