using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Looks over the sights. A weapon's sight has a state of its own, such as "AimX4", which brings its zoom.</summary>
public sealed class Aim : ItemAbility
{
    private string sightState = "";

    public override string InputName => "Fire2";

    public override AbilityInput Input => AbilityInput.Hold;

    public override bool CanStartAbility() => Held?.Action is ShootableWeapon;

    public override bool ShouldStopActiveAbility(Ability starting) => starting is EquipUnequip or Reload;

    protected internal override void AbilityStarted()
    {
        sightState = State + (Held?.Get<WeaponSettings>()?.WeaponUpgradeRecord?.weaponRecord?.WeaponAim ?? WeaponAimType.None);
        Locomotion.SwitchState(sightState, true);
        Tell(isAiming: true);
    }

    protected internal override void AbilityStopped(bool force)
    {
        Locomotion.SwitchState(sightState, false);
        Tell(isAiming: false);
    }

    private Item? Held => Owner.Get<Inventory>()?.Held;

    private void Tell(bool isAiming)
    {
        Owner.Get<AnimatorMonitor>()?.SetBool("Aim", isAiming);
        if (Held?.Action is ShootableWeapon weapon)
            (isAiming ? weapon.AimOnAudioClipSet : weapon.AimOffAudioClipSet).Play(Owner);
        NamedEvents.Execute(Owner, CharacterEvents.AimAbilityStart, isAiming, isAiming);
    }
}
