using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Numbers what a character can hold: clients tell each other by these numbers what is in its hand. There is one category, and each of its
/// sets holds one weapon in the right hand.
/// </summary>
public sealed class ItemSetManager : PoolableBehaviour
{
    /// <summary>In the order of their numbers.</summary>
    [Authored] private List<WeaponClass> itemSets = [.. Enum.GetValues<WeaponClass>().Where(static kind => kind != WeaponClass.Count)];

    /// <summary>The set in hand, by category; -1 for none.</summary>
    public int[] ActiveItemSetIndex { get; } = [-1];

    /// <returns>-1 when no set holds it.</returns>
    public int GetItemSetIndex(Item item, int category = 0) => category == 0 ? GetItemSetIndexByWeaponClass(item.weaponClass, 0) : -1;

    /// <inheritdoc cref="GetItemSetIndex"/>
    public int GetItemSetIndexByWeaponClass(WeaponClass weaponClass, int slot) => slot == 0 ? itemSets.IndexOf(weaponClass) : -1;

    public ItemType? GetItemTypeByWeaponClass(WeaponClass weaponClass) =>
        weaponClass is >= 0 and < WeaponClass.Count ? ItemType.Of(weaponClass) : null;

    /// <returns>Null when there is no such set.</returns>
    public ItemType? GetItemTypeByIndex(int setIndex) =>
        setIndex >= 0 && setIndex < itemSets.Count ? ItemType.Of(itemSets[setIndex]) : null;

    /// <returns>Null when the hands are empty.</returns>
    public ItemType? GetCurrentActiveItemType(int slot) => slot == 0 ? GetItemTypeByIndex(ActiveItemSetIndex[0]) : null;

    public override void PoolDispose()
    {
        ActiveItemSetIndex[0] = -1;
        base.PoolDispose();
    }

    internal void Activate(int setIndex)
    {
        if (ActiveItemSetIndex[0] == setIndex)
            return;
        ActiveItemSetIndex[0] = setIndex;
        NamedEvents.Execute(Owner, CharacterEvents.UpdateItemSet, 0, setIndex);
    }
}
