using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Fills the magazine. It counts as full as soon as it sits in the gun, so from then on the player can change the weapon without losing the
/// reload. A shotgun takes its shells one by one, and a shot ends that.
/// </summary>
public sealed class Reload : ItemAbility
{
    private ShootableWeapon? weapon;
    private double start;
    private float duration;
    private int shells;
    private bool isFilled;

    public override string InputName => "Reload";

    /// <summary>0 to 1, while it is active.</summary>
    public float Progress => Math.Clamp(Time.Since(start) / duration, 0, 1);

    private ShootableWeapon? InHand => Owner.Get<Inventory>()?.Held?.Action as ShootableWeapon;

    public override bool CanStartAbility() => InHand is { CanReload: true };

    public override bool ShouldStopActiveAbility(Ability starting) => starting is EquipUnequip or Use;

    public override bool ShouldBlockAbilityStart(Ability starting) => starting is Aim;

    protected internal override void AbilityStarted()
    {
        weapon = InHand!;
        (start, duration, shells, isFilled) = (Time.Now, weapon.ReloadDuration, 0, false);
        weapon.ShowReload();
        weapon.Item.Inventory?.TellHands(HandSign.Reload);
    }

    protected internal override void Update()
    {
        var share = Time.Since(start) / duration;
        if (weapon is not { } gun)
            return;
        if (gun.LoadsSingly)
        {
            for (var due = (int)(share * gun.ClipSize); shells < due; shells++)
                gun.FillClip(1);
        }
        else if (share >= ReloadMoments.AttachClip && !isFilled)
        {
            isFilled = true;
            gun.FillClip(gun.ClipSize);
        }
        if (share >= 1 || (gun.LoadsSingly && !gun.CanReload))
            Stop();
    }

    protected internal override void AbilityStopped(bool force)
    {
        weapon?.StopShowingReload();
        if (Progress < 1)
            weapon?.Item.Inventory?.TellHands(HandSign.ReloadEnd);
    }
}
