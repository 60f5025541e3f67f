using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <content>What the player puts on weapons.</content>
internal static partial class Equipment
{
    /// <summary>
    /// The id of the charm, crosshair or reticle on a weapon. On a weapon that the player doesn't own, the one that it comes with.
    /// </summary>
    public static int AccessoryOn(int weapon, WeaponAccessoriesType type) => (UserDBManager.userWeapons.GetRecordByWeaponId(weapon), type) switch
    {
        (null, _) => WeaponTable.GetWeaponDefaultAccessoriesByType(weapon, type)?.id ?? 0,
        ({ charmId: var charm }, WeaponAccessoriesType.Charms) => charm,
        ({ crosshairId: var crosshair }, WeaponAccessoriesType.Crosshairs) => crosshair,
        ({ reticleId: var reticle }, WeaponAccessoriesType.Reticles) => reticle,
        _ => 0,
    };

    /// <summary>The player may use it on this weapon: it was bought, or the weapon comes with it.</summary>
    public static bool IsOwnedFor(int weapon, WeaponAccessoriesRecord accessory) =>
        UserDBManager.userInventory.HasItem(accessory.idItem)
        || WeaponTable.GetWeaponDefaultAccessoriesByType(weapon, (WeaponAccessoriesType)accessory.typeIndex)?.id == accessory.id;

    /// <summary>Puts a charm, a crosshair or a reticle on one of the player's weapons. Other players see only the charm.</summary>
    public static void Adorn(int weapon, WeaponAccessoriesRecord accessory, INetService net)
    {
        var type = (WeaponAccessoriesType)accessory.typeIndex;
        if (UserDBManager.userWeapons.GetRecordByWeaponId(weapon) is null || AccessoryOn(weapon, type) == accessory.id)
            return;
        UserDBManager.userWeapons.CustomizeWeapon(weapon, accessory.id, autoSave: true);
        if (type == WeaponAccessoriesType.Charms)
            Tell(UISoundType.EquipWeapon, net);
        else
            UISoundType.EquipWeapon.Play();
    }

    /// <summary>Paints the weapon that the paint is made for, if the player owns it.</summary>
    public static void Paint(WeaponSkinRecord paint, INetService net)
    {
        if (UserDBManager.userWeapons.GetRecordByWeaponId(paint.weaponRecordId) is not { } own || own.skinId == paint.id)
            return;
        own.skinId = paint.id;
        own.Save();
        Tell(UISoundType.EquipWeapon, net);
    }

    /// <summary>Fits a counter of kills that was bought for this weapon. Other players see it when the player kills them.</summary>
    /// <param name="weapon">Its record's id.</param>
    /// <param name="counter">The counter's item.</param>
    public static void FitCounter(int weapon, int counter)
    {
        if (UserDBManager.userWeapons.GetRecordByWeaponId(weapon) is not { } own || own.equipStatTrackId == counter || !own.PurchasedStatTracksIDs.Contains(counter))
            return;
        own.equipStatTrackId = counter;
        own.Save();
        UISoundType.EquipWeapon.Play();
    }
}
