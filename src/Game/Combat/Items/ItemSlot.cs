using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A hand that holds an item, on the body that others see and on the arms that the player sees.</summary>
public sealed class ItemSlot : Component
{
    /// <summary>0 is the right hand, 1 the left.</summary>
    public int ID;
}
