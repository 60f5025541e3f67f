using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Goes back to the item set from before the last change. A thrown grenade is no set to go back to.</summary>
public sealed class EquipPrevious : ItemAbility
{
    public int CurrentItemSetIndex { get; private set; } = -1;

    public int PreviousItemSetIndex { get; private set; } = -1;

    /// <summary>The first battle begins as if rifle and pistol had been in hand.</summary>
    public void SetTutorialValues() => (CurrentItemSetIndex, PreviousItemSetIndex) = (0, 1);

    protected internal override void OnCreate() => NamedEvents.Register(Owner, CharacterEvents.UpdateItemSet, OnUpdateItemSet);

    protected internal override void AbilityStarted()
    {
        Stop();
        var sets = Owner.Get<ItemSetManager>();
        // While a grenade is in hand, the current set is still the one held before it.
        var target = sets?.ActiveItemSetIndex[0] == CurrentItemSetIndex ? PreviousItemSetIndex : CurrentItemSetIndex;
        if (Locomotion.GetAbility<EquipUnequip>() is not { } equip)
            return;
        if (!equip.StartEquipUnequip(target, force: true) && Owner.Get<Inventory>() is { } inventory
            && inventory.AllItems.FirstOrDefault(item => item.weaponClass != WeaponClass.Grenade && item != inventory.Held) is { } other)
            equip.StartEquipUnequip(sets!.GetItemSetIndex(other), force: true);
    }

    protected internal override void Reset() => (CurrentItemSetIndex, PreviousItemSetIndex) = (-1, -1);

    private void OnUpdateItemSet(int category, int set)
    {
        if (set < 0 || set == CurrentItemSetIndex || Owner.Get<ItemSetManager>()?.GetItemTypeByIndex(set) is null or { WeaponClass: WeaponClass.Grenade })
            return;
        (PreviousItemSetIndex, CurrentItemSetIndex) = (CurrentItemSetIndex, set);
    }
}
