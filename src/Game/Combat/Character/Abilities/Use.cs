namespace Sixfold.Game.Combat;

/// <summary>Fires, stabs or throws with the item in hand. One start is one use; for continuous fire it is started again after each.</summary>
public sealed class Use : ItemAbility
{
    private UsableItem? used;

    private UsableItem? InHand => Owner.Get<Inventory>()?.Held?.Action;

    public override bool CanStartAbility() => InHand is { IsReady: true } item && item.CanUse();

    public override bool ShouldStopActiveAbility(Ability starting) => starting is EquipUnequip;

    /// <summary>
    /// For whoever holds the trigger: starts the next use in the frame in which it is due, though the last one may not have noticed yet that its
    /// time is over. Where few frames a second are drawn, the gun would else fire half as often.
    /// </summary>
    /// <returns>Whether it has started.</returns>
    public bool Repeat()
    {
        if (IsActive && used is { IsReady: true, IsUnfinished: false })
            Stop(force: true);
        return Start();
    }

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
