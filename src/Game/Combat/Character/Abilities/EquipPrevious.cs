namespace Sixfold.Game.Combat;

/// <summary>Goes back to the item set from before the last change.</summary>
public sealed class EquipPrevious : ItemAbility
{
    public int CurrentItemSetIndex { get; private set; } = -1;

    public int PreviousItemSetIndex { get; private set; } = -1;

    /// <summary>The first battle begins as if rifle and pistol had been in hand.</summary>
    public void SetTutorialValues() => (CurrentItemSetIndex, PreviousItemSetIndex) = (0, 1);

    public override bool CanStartAbility() => false;
}
