namespace Sixfold.Game.Combat;

/// <summary>An ability that moves the hands and what lies in them.</summary>
public abstract class ItemAbility : Ability
{
    /// <summary>What the item in that slot plays while the ability is active; -1 for nothing.</summary>
    public virtual int GetItemStateIndex(int slot) => -1;
}
