namespace Sixfold.Game.Combat;

/// <param name="Type">What.</param>
/// <param name="Count">How many; infinity for what never runs out.</param>
public readonly record struct ItemAmount(ItemType Type, float Count);
