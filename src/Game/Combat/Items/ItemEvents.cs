using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Names and arguments of the events by which a character tells <see cref="NamedEvents"/> what happens to his items. See also
/// <see cref="CharacterEvents"/>.
/// </summary>
public static class ItemEvents
{
    /// <summary>ItemType type, float count, bool immediate, bool forceEquip.</summary>
    public const string PickupItemType = "OnInventoryPickupItemType";

    /// <summary>The number beside the weapon changed: ItemType type, float left.</summary>
    public const string UseItemType = "OnInventoryUseItemType";

    /// <summary>The number in the weapon changed: Item item, ItemType type, int left.</summary>
    public const string UseConsumableItemType = "OnItemUseConsumableItemType";

    /// <summary>Item item, int slot.</summary>
    public const string UnequipItem = "OnInventoryUnequipItem";

    /// <summary>Item item, int slot: gone for good.</summary>
    public const string RemoveItem = "OnInventoryRemoveItem";

    /// <summary>The parts of the crosshair fly apart or begin to come back: bool isStart, bool isFromRecoil.</summary>
    public const string AddCrosshairsSpread = "OnAddCrosshairsSpread";

    /// <summary>No arguments, as the following: moments of a reload.</summary>
    public const string ReloadShutterOn = "OnAnimatorItemReloadShutterOn";

    public const string ReloadDetachClip = "OnAnimatorItemReloadDetachClip";
    public const string ReloadAttachClip = "OnAnimatorItemReloadAttachClip";
    public const string ReloadShutterOff = "OnAnimatorItemReloadShutterOff";
    public const string InspectComplete = "OnAnimatorItemInspectComplete";
}
