/*
 * Tracks how much of a card is on the screen and uses that to clear its mark for new items.
 * UpdateVisiblity measures the card, switches its content and passes the result to SetVisibility,
 * which acts on changes only. A mark goes once the card has been fully in view and then left the
 * screen; the resulting NewItemsChanged lets the arsenal's page badges follow.
 */
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

public abstract partial class ArsenalItem
{
    /// <summary>
    /// Starts as Hidden, so a card that has never come into view raises no event.
    /// </summary>
    private VisiblityType m_lastVisible;
    /// <summary>
    /// Set when the card is fully visible in a list that has finished growing, and cleared when it
    /// is hidden again.
    /// </summary>
    private bool m_wasInView;

    public delegate void VisiblityChangedDelegate(VisiblityType visiblity);

    public event VisiblityChangedDelegate? OnVisiblityOnScreen;

    public enum VisiblityType
    {
        Hidden = 0,
        Partially = 1,
        Fully = 2,
    }

    /// <summary>
    /// Counts visible corners: a card with two of its four on the screen is Partially visible.
    /// </summary>
    public VisiblityType CurrentVisiblityType => ((RectTransform)Transform).CountCornersVisibleFrom() switch
    {
        0 => VisiblityType.Hidden,
        4 => VisiblityType.Fully,
        _ => VisiblityType.Partially,
    };

    /// <summary>A card that isn't on the screen costs nothing but its place.</summary>
    public void UpdateVisiblity()
    {
        var now = CurrentVisiblityType;
        Face.content.SafeSetActive(now != VisiblityType.Hidden);
        SetVisibility(now);
        // A list that still grows moves to what is new once it is complete.
        if (now == VisiblityType.Fully && !m_wasInView)
            m_wasInView = Owner.GetInParents<ArsenalContent>() is not { IsListing: true };
    }

    /// <summary>Marks what is new to the player, and what can be raised to its next level.</summary>
    public void CheckNewItemOrUpgrade(ItemRecord record)
    {
        var user = UserDBManager.user.Current;
        Face.newNotifyObject.SafeSetActive(user.NewUnlockedItems.Contains(record.id));
        Face.newUpgradeNotifyObject.SafeSetActive(user.isMetaTutorialFinished && IsOwned && HasLevelToBuy(record));
    }

    private static IEnumerable<ItemRecord?> LevelsOf(ItemRecord record) => record.ItemType switch
    {
        DBItemType.WeaponUpgrade => record.Weapon?.weaponUpgrades.Select(level => level.itemRecord) ?? [],
        DBItemType.Armor => record.Armor?.armorUpgrades.Select(level => level.itemRecord) ?? [],
        _ => [],
    };

    /// <summary>
    /// At rank 5, with levels that need ranks 3, 5 and 8 and the first one owned, the second lights
    /// the mark. If that is owned too, the third doesn't, as its rank isn't reached.
    /// </summary>
    private bool HasLevelToBuy(ItemRecord record) =>
        LevelsOf(record).Any(level => level is not null && level.requiredRank <= playerDataService.Rank && !UserDBManager.userInventory.HasItem(level.id));

    private void SetVisibility(VisiblityType now)
    {
        if (now == m_lastVisible)
            return;
        m_lastVisible = now;
        OnVisiblityOnScreen?.Invoke(now);
        // Going from Fully over Partially to Hidden gets past this; a card that was only ever
        // partly visible stops here and keeps its mark.
        if (now != VisiblityType.Hidden || !m_wasInView)
            return;
        // The player has seen it.
        m_wasInView = false;
        Face.newNotifyObject.SafeSetActive(false);
        if (ItemRecord is { } item)
            ForgetThatItIsNew(item);
    }

    private void ForgetThatItIsNew(ItemRecord item)
    {
        var user = UserDBManager.user.Current;
        // Without this check, each seen card that isn't new would also send NewItemsChanged and
        // have the badges worked out again.
        if (!user.NewUnlockedItems.Contains(item.id))
            return;
        user.RemoveNewUnlockedItem = item.id;
        Dispatch(NotificationType.NewItemsChanged);
    }
}
