using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// The events by which a character tells <see cref="NamedEvents"/> what happens to its items. See also <see cref="CharacterEvents"/>.
/// </summary>
public static class ItemEvents
{
    /// <summary>Type, count, whether it comes without being drawn, whether into the hand.</summary>
    public static readonly NamedEvent<Action<ItemType, float, bool, bool>> PickupItemType = new("OnInventoryPickupItemType");

    /// <summary>The number beside the weapon changed: type, left.</summary>
    public static readonly NamedEvent<Action<ItemType, float>> UseItemType = new("OnInventoryUseItemType");

    /// <summary>The number in the weapon changed: item, type, left.</summary>
    public static readonly NamedEvent<Action<Item, ItemType, int>> UseConsumableItemType = new("OnItemUseConsumableItemType");

    /// <summary>Item, slot.</summary>
    public static readonly NamedEvent<Action<Item, int>> UnequipItem = new("OnInventoryUnequipItem");

    /// <summary>Item, slot. It is gone for good.</summary>
    public static readonly NamedEvent<Action<Item, int>> RemoveItem = new("OnInventoryRemoveItem");

    /// <summary>Moments of a reload, as the following.</summary>
    public static readonly NamedEvent<Action> ReloadShutterOn = new("OnAnimatorItemReloadShutterOn");

    public static readonly NamedEvent<Action> ReloadDetachClip = new("OnAnimatorItemReloadDetachClip");
    public static readonly NamedEvent<Action> ReloadAttachClip = new("OnAnimatorItemReloadAttachClip");
    public static readonly NamedEvent<Action> ReloadShutterOff = new("OnAnimatorItemReloadShutterOff");
    public static readonly NamedEvent<Action> InspectComplete = new("OnAnimatorItemInspectComplete");
}
