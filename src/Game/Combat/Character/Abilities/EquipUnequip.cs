namespace Sixfold.Game.Combat;

/// <summary>Puts one item away and takes another.</summary>
public sealed class EquipUnequip : ItemAbility
{
    public override bool CanStartAbility() => false;

    /// <summary>Switches to an item set; one that is active, none (-1), or whose item is missing is passed over.</summary>
    /// <param name="setIndex">Of the first category.</param>
    /// <param name="force">Also while another ability would rather not.</param>
    public void StartEquipUnequip(int setIndex, bool force) { }
}
