namespace Sixfold.Game.Combat;

/// <summary>Fires, stabs or throws with the item in hand. One start is one use; for continuous fire it is started again after each.</summary>
public sealed class Use : ItemAbility
{
    private UsableItem? used;

    private UsableItem? InHand => Owner.Get<Inventory>()?.Held?.Action;

    public override bool CanStartAbility() => InHand is { IsReady: true } item && item.CanUse();

    public override bool ShouldStopActiveAbility(Ability starting) => starting is EquipUnequip;

    protected internal override void AbilityStarted()
    {
        used = InHand;
        used?.UseAsDue();
    }

    protected internal override void Update()
    {
        if (used is not { IsReady: true })
            return;
        if (used.IsUnfinished && used.CanUse())
            used.UseAsDue();
        else
            Stop();
    }
}
