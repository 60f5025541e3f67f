using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// Leads a new player through the lobby once: opening a case, equipping the weapon from it, and finding the first match. Each step darkens
/// everything but the one control that is needed. A player who leaves in between begins again at the next visit.
/// </summary>
public sealed class MetaTutorialDialog : BaseViewController
{
    /// <summary>The weapon that the case gives.</summary>
    private const int FirstWeapon = 12;

    private const float SecondsToFront = 0.5f;

    /// <summary>Until the arsenal has opened its first page.</summary>
    private const float SecondsForArsenal = 0.5f;

    /// <summary>Its name in the catalogue.</summary>
    private const string FirstWeaponName = "MP5";

    /// <summary>What it wears at first.</summary>
    private const int FirstPaint = 6;

    public List<MetaTutorialStep> steps = [];

    /// <summary>Tags of the controls on the way.</summary>
    public string CaseTag = "", OpenCaseButton = "", TakeWeaponFromCaseButton = "", ArsenalMenuButton = "", WeaponClassButton = "", LobbyMenuButton = "";

    [Inject] private readonly IAnalyticsService analyticsService = null!;

    private int currentStepIndex;
    private int openingWeaponRecordId = -1;
    private bool isTutorialFinished;

    private MetaTutorialStep? running;
    private LiftedControl? lifted;

    /// <summary>What the pointer lies around.</summary>
    private RectTransform? target;

    /// <summary>The one control that can be used now.</summary>
    private Selectable? wanted;

    /// <summary>Its click ends the running step.</summary>
    private Button? awaited;

    /// <summary>Keeps the new weapon's place in the arsenal.</summary>
    private ArsenalItem? placeholder;

    /// <summary>The next case costs what it always does.</summary>
    public bool HasOpenedCase => openingWeaponRecordId >= 0;

    private Transform Overlay => running!.viewObject!.Transform;

    private RectTransform? Pointer => running?.viewObject?.Transform.Children.FirstOrDefault() as RectTransform;

    /// <summary>Opens the case of the lobby.</summary>
    public void Step_1() => StartRoutine(OfferCase());

    /// <summary>Unlocks it.</summary>
    public void Step_2() => StartRoutine(OfferUnlock());

    /// <summary>Takes what it held.</summary>
    public void Step_3() => StartRoutine(Offer(TakeWeaponFromCaseButton));

    /// <summary>Goes to the arsenal.</summary>
    public void Step_4()
    {
        if (UserDBManager.userWeapons.GetRecordByWeaponId(FirstWeapon) is { } weapon
            && DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(FirstPaint)?.item is { } paint)
            UserDBManager.SaveTogether(() =>
            {
                // The player gets the paint for good, or the gun would have lost it by the next visit.
                Belongings.Give(paint, 1);
                weapon.skinId = FirstPaint;
                weapon.Save();
            });
        StartRoutine(Offer(ArsenalMenuButton));
    }

    /// <summary>Chooses the weapon's class.</summary>
    public void Step_5() => StartRoutine(Offer(WeaponClassButton, SecondsForArsenal, () =>
        // On a second walk the weapon is equipped already, so empty the slot.
        UserDBManager.user.Current.SetIdWeaponUpgradeBySlot((int)WeaponClass.MachineGun, 0, false)));

    /// <summary>Equips it.</summary>
    public void Step_6() => StartRoutine(OfferWeapon());

    /// <summary>Returns to the lobby.</summary>
    public void Step_7()
    {
        placeholder?.UpdatePriceView(true, true);
        StartRoutine(Offer(LobbyMenuButton));
    }

    public void Step_8()
    {
        isTutorialFinished = true;
        StartNextStep();
    }

    /// <param name="isON">The case was unlocked.</param>
    public void SubscribeForStep_2(bool isON)
    {
        if (!isON)
            return;
        // Remove the dark cover, so that the case's film can be seen.
        steps.Find(static step => step.step == 2)?.viewObject?.SetActive(false);
        Unsubscribe(NotificationType.OnCaseOpen, SubscribeCaseOpeningForStep_2);
        Subscribe(NotificationType.OnCaseOpen, SubscribeCaseOpeningForStep_2);
    }

    public void SubscribeCaseOpeningForStep_2(NotificationType type, NotificationParams? notificationParams)
    {
        Unsubscribe(NotificationType.OnCaseOpen, SubscribeCaseOpeningForStep_2);
        if (notificationParams?.GetData is int item)
            openingWeaponRecordId = item;
        StartNextStep();
    }

    public override void OnEscape() { }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        isTutorialFinished = false;
        foreach (var step in steps)
            step.viewObject?.SetActive(false);
        StartNextStep();
    }

    /// <summary>Enter belongs to the one control, whichever view lies in front.</summary>
    protected override void OnFrame()
    {
        var pointer = World.Module<PointerModule>();
        if ((Input.IsPressed(Key.Enter) || Input.IsPressed(Key.KeypadEnter)) && wanted.Exists() && wanted.IsInteractable
            && pointer.Pick(PlayedInput.MiddleOf(wanted.Owner)) is { } hit && hit.Transform.IsBelow(wanted.Transform))
        {
            Input.TakePress(Key.Enter);
            Input.TakePress(Key.KeypadEnter);
            pointer.Click(wanted.Owner);
        }
    }

    protected override void OnLateFrame()
    {
        lifted?.Follow();
        if (Pointer is not { } pointer)
            return;
        pointer.Owner.SetActive(target.Exists());
        if (!target.Exists())
            return;
        pointer.SizeDelta = target.Size * new Vector2(target.WorldScale.X, target.WorldScale.Y) / new Vector2(pointer.WorldScale.X, pointer.WorldScale.Y);
        pointer.Position = target.ToWorld(new Vector3((target.Min + target.Max) / 2, 0));
    }

    /// <summary>The control of a tagged object, once it is there.</summary>
    private static (T Control, SceneObject Tagged)? Find<T>(string tag) where T : Selectable
    {
        foreach (var thing in World.Current.FindAllByTag(tag))
            if (thing.GetInChildren<T>() is { } control)
                return (control, thing);
        return null;
    }

    private void StartNextStep()
    {
        LetGo();
        if (isTutorialFinished)
        {
            UISoundType.TutorialMetaEnd.Play();
            EndTutorial();
            return;
        }
        UISoundType.TutorialMetaStepBegin.Play();
        var (index, before) = (currentStepIndex++, running);
        if (index < steps.Count)
        {
            running = steps[index];
            running.viewObject?.SetActive(true);
            Pointer?.Owner.SetActive(false);
            running.action.Invoke();
            analyticsService.MetaTutorial(index);
        }
        before?.viewObject?.SetActive(false);
        CallLater(Transform.MoveToFront, SecondsToFront);
    }

    private void LetGo()
    {
        awaited?.OnClick.Remove(StartNextStep);
        lifted?.PutBack();
        (awaited, lifted, target, wanted) = (null, null, null, null);
    }

    private IEnumerator OfferCase()
    {
        (Button, SceneObject Tagged)? found;
        while ((found = Find<Button>(CaseTag)) is null)
            yield return null;
        var tile = found.Value.Tagged;
        var copy = tile.Copy(Overlay);
        copy.Tag = "";
        // The tile has its size from a layout.
        yield return Wait.FrameEnd;
        lifted = new LiftedControl((RectTransform)copy.Transform, Overlay, (RectTransform)tile.Transform);
        Await(copy.Get<Button>()!);
    }

    private IEnumerator OfferUnlock()
    {
        (Toggle Control, SceneObject Tagged)? found;
        while ((found = Find<Toggle>(OpenCaseButton)) is null)
            yield return null;
        found.Value.Control.OnChange.Add(SubscribeForStep_2);
        Lift(found.Value.Tagged);
        Want(found.Value.Control);
    }

    /// <summary>Lifts a button once it is there. Its click leads on.</summary>
    private IEnumerator Offer(string tag, float delay = 0, Action? prepare = null)
    {
        (Button Control, SceneObject Tagged)? found;
        while ((found = Find<Button>(tag)) is null)
            yield return null;
        if (delay > 0)
            yield return Wait.Seconds(delay);
        prepare?.Invoke();
        Lift(found.Value.Tagged);
        Await(found.Value.Control);
    }

    private IEnumerator OfferWeapon()
    {
        ArsenalWeaponItem? card;
        // A list that still grows can't move to it.
        while ((card = World.FindAll<ArsenalWeaponItem>().Find(static card => card.ItemRecord?.name == FirstWeaponName)) is null
            || card.Owner.GetInParents<ArsenalContent>() is { IsListing: true })
            yield return null;
        Dispatch(NotificationType.ArsenalScrollToItem, new NotificationParams(openingWeaponRecordId));
        yield return Wait.FrameEnd;

        placeholder = card.Copy(card.Transform.Parent);
        placeholder.IsDummyItem = true;
        placeholder.Transform.SiblingIndex = card.Transform.SiblingIndex;
        foreach (var shown in (ArsenalItem[])[placeholder, card])
        {
            (shown.EnableInspect, shown.EnableUpgrade) = (false, false);
            shown.SetActiveInspectButton(false);
            shown.SetActiveUpgradeButton(false);
        }
        foreach (var other in card.Owner.GetAllInChildren<Selectable>())
            if (other != card.EquipButton)
                other.Interactable = false;
        // The card isn't put back: without its button it would be of no use there.
        lifted = new LiftedControl((RectTransform)card.Transform, Overlay, (RectTransform)placeholder.Transform);
        Await(card.EquipButton!);
        // The card would hide a frame around its button.
        target = (RectTransform)card.Transform;
    }

    private void Lift(SceneObject control)
    {
        lifted = new LiftedControl((RectTransform)control.Transform, Overlay);
        target = (RectTransform)control.Transform;
        Transform.MoveToFront();
    }

    private void Await(Button button)
    {
        (awaited, target) = (button, (RectTransform)button.Transform);
        button.OnClick.Add(StartNextStep);
        Transform.MoveToFront();
        Want(button);
    }

    /// <summary>Tab finds it before anything that isn't darkened.</summary>
    private void Want(Selectable control)
    {
        wanted = control;
        // Nothing of the last step is to be returned to.
        World.Module<PointerModule>().Focus(null);
        World.Module<PointerModule>().Focus(Overlay.Owner);
    }

    private void EndTutorial()
    {
        LobbyTipsWidget.showTips = true;
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.PlayTipDialog));
        UserDBManager.SaveTogether(static () =>
        {
            var user = UserDBManager.user.Current;
            user.isMetaTutorialFinished = true;
            user.Save();
            UserDBManager.user.OfferFirstItems();
        });
        Dispatch(NotificationType.NewItemsChanged);
        CloseItself();
    }
}
