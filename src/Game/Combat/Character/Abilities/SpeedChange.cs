namespace Sixfold.Game.Combat;

/// <summary>A sprint. It isn't possible while aiming or with a heavy weapon in hand.</summary>
public sealed class SpeedChange : Ability
{
    /// <summary>Factor on the walk.</summary>
    public float SpeedMultiplier => IsActive ? Locomotion.sprintFactor : 1;

    public override bool CanStartAbility() => !Locomotion.IsActive<Aim>() && IsUnburdened;

    public override bool ShouldStopActiveAbility(Ability starting) => starting is Aim;

    protected internal override void Update()
    {
        if (!IsUnburdened)
            Stop();
    }

    private bool IsUnburdened =>
        Owner.Get<Inventory>()?.Held?.Get<WeaponSettings>()?.WeaponUpgradeRecord?.weaponRecord is not { canRunWithThisWeapon: false };
}
