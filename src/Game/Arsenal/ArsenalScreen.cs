/*
 * Keeps the new-item badges of the four arsenal pages current. They are refreshed once at
 * initialisation and again on NewItemsChanged, each time by giving NewItemMarks the badges and a
 * function that picks one for an item.
 */
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Everything the player can carry and wear, on four pages.</summary>
public sealed class ArsenalScreen : BaseViewController
{
    public NewItemsNotification? weaponsNotification, armorsNotification, grenadesNotification, skinsNotification;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.NewItemsChanged, OnCheckNewItems);
        OnCheckNewItems(NotificationType.NewItemsChanged, null);
    }

    /// <summary>
    /// The guarded case has to come first: a grenade is a WeaponUpgrade too and would otherwise
    /// light the weapons badge. Other item types give null, so no badge.
    /// </summary>
    private void OnCheckNewItems(NotificationType type, NotificationParams? sent) => NewItemMarks.Show(
        [weaponsNotification, armorsNotification, grenadesNotification, skinsNotification],
        item => item.ItemType switch
        {
            DBItemType.WeaponUpgrade when item.Weapon is { WeaponClass: WeaponClass.Grenade } => grenadesNotification,
            DBItemType.WeaponUpgrade => weaponsNotification,
            DBItemType.Armor => armorsNotification,
            DBItemType.Consumable => grenadesNotification,
            DBItemType.Skin => skinsNotification,
            _ => null,
        });
}
