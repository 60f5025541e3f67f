using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Turns the weapon before the player's eyes. Everything else that the hands can do comes first.</summary>
public sealed class Inspect : ItemAbility
{
    private const int StartState = 6;
    private const int EndState = 7;

    private int state = StartState;
    private double end;
    private Animator? arms;
    private GunParts? parts;

    /// <summary>Seconds until it ends by itself; below 0 until the movement does.</summary>
    public float Duration { get; set; } = -1;

    public override string InputName => "Inspect";

    public override bool CanStartAbility() =>
        Owner.Get<Inventory>()?.Held is not null && !Locomotion.IsAiming && !Locomotion.IsActive<EquipUnequip>() && !Locomotion.IsActive<Reload>() && !Locomotion.IsActive<Use>();

    public override bool ShouldStopActiveAbility(Ability starting) => starting is ItemAbility;

    public override int GetItemStateIndex(int slot) => state;

    /// <summary>Stops whatever the hands do, and begins two frames later.</summary>
    public void InspectStart() => App.Instance.StartRoutine(StartWhenFree());

    /// <summary>Lowers the weapon again. Called once more, it ends at once.</summary>
    public void InspectEnd()
    {
        if (state != StartState)
        {
            Stop(force: true);
            return;
        }
        Locomotion.SwitchState(State, false);
        state = EndState;
        Owner.Get<AnimatorMonitor>()?.SetBool("Inspect", false);
    }

    protected internal override void OnCreate() => NamedEvents.Register(Owner, ItemEvents.InspectComplete, OnComplete);

    protected internal override void AbilityStarted()
    {
        state = StartState;
        end = Duration >= 0 ? Time.Now + Duration : double.PositiveInfinity;
        var bodies = Owner.Get<AnimatorMonitor>();
        bodies?.SetBool("Inspect", true);
        arms = bodies?.arms;
        arms?.OnMark.Add(OnMark);
        parts = Owner.Get<Inventory>()?.Held?.VisibleObject?.Get<GunParts>();
        parts?.Present(true);
    }

    protected internal override void Update()
    {
        if (Time.Now < end)
            return;
        end = double.PositiveInfinity;
        InspectEnd();
    }

    protected internal override void AbilityStopped(bool force)
    {
        end = double.PositiveInfinity;
        arms?.OnMark.Remove(OnMark);
        parts?.Present(false);
        Owner.Get<AnimatorMonitor>()?.SetBool("Inspect", false);
    }

    private void OnMark(string mark)
    {
        if (mark == "InspectComplete")
            NamedEvents.Execute(Owner, ItemEvents.InspectComplete);
    }

    private void OnComplete() => Stop(force: true);

    private IEnumerator StartWhenFree()
    {
        yield return null;
        yield return null;
        if (!Owner.Exists())
            yield break;
        foreach (var ability in Locomotion.Abilities)
            if (ability is EquipUnequip or Use or Reload)
                ability.Stop(force: true);
        Start();
    }
}
