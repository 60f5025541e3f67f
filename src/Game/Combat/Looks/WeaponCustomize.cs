/*
 * Fits a first-person gun with charm, reticle, crosshair and kill counter, taken from tutorial
 * loans, the player's own weapon record or the weapon's defaults. Init has to come first: it
 * stores the weapon record and finds the first-person model, which the other methods share, and
 * then ResetModel picks the source and passes its ids on through Show. The update methods can also
 * be called singly, to change one accessory. The crosshair goes on the Item, the rest on the
 * model.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Combat;

/// <summary>
/// Shows on the gun in the player's own hands what the player chose for it: charm, reticle, crosshair and counter of kills.
/// </summary>
public sealed class WeaponCustomize : DIBehaviour
{
    [Inject] private readonly GameSettings gameSettings = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private WeaponUpgradeRecord? _weaponUpgradeRecord;
    private FirstPersonShootableWeaponProperties? _firstPersonShootableWeapon;

    /// <summary>
    /// Counted by weapon, not by upgrade, so all levels of a weapon share one number. A weapon
    /// without an entry gives 0.
    /// </summary>
    private int Kills => playerDataService.WeaponsKills.GetValueOrDefault(_weaponUpgradeRecord?.idWeapon ?? 0);

    /// <summary>Knives and grenades stay as they are.</summary>
    public void Init(WeaponUpgradeRecord record)
    {
        _weaponUpgradeRecord = record;
        if (record.weaponRecord?.WeaponClass is null or WeaponClass.Knife or WeaponClass.Grenade)
            return;
        _firstPersonShootableWeapon = Get<Item>()?.firstPersonObject?.Get<FirstPersonShootableWeaponProperties>();
        // Stays ahead of ResetModel, which reads the model's places for charm and counter.
        _firstPersonShootableWeapon?.FindPlaces();
        ResetModel();
    }

    /// <summary>Shows the player's choice; a weapon that is only lent shows what it comes with.</summary>
    public void ResetModel()
    {
        if (_weaponUpgradeRecord is not { idWeapon: var weapon })
            return;
        // WasInited is tested first, so the user's data is not read before it is there. Until the
        // tutorial is finished this branch wins even for a weapon the player owns.
        if (UserDBManager.WasInited && !UserDBManager.user.Current.isBattleTutorialFinished)
        {
            // A loan with only a charm, say 7, gives Show(7, 0, 0): the charm is hung, while
            // crosshair and reticle stay as they were. A weapon without an entry is left alone.
            if (gameSettings.TutorialWeapons.Find(entry => entry.weapon?.record.idWeapon == weapon) is { } lent)
                Show(lent.charm?.id ?? 0, lent.crosshair?.id ?? 0, lent.reticle?.id ?? 0);
        }
        else if (UserDBManager.WasInited && UserDBManager.userWeapons.GetRecordByWeaponId(weapon) is { } own)
        {
            Show(own.charmId, own.crosshairId, own.reticleId);
            UpdateStatTrak(own.equipStatTrackId);
        }
        else
            Show(Default(WeaponAccessoriesType.Charms), Default(WeaponAccessoriesType.Crosshairs), Default(WeaponAccessoriesType.Reticles));

        int Default(WeaponAccessoriesType type) => WeaponTable.GetWeaponDefaultAccessoriesByType(weapon, type)?.id ?? 0;
    }

    /// <param name="accessoryId">One that doesn't exist takes the charm off.</param>
    public void UpdateCharm(int accessoryId) => WeaponDecoration.HangCharm(_firstPersonShootableWeapon?.CharmLocation, accessoryId, isMoved: true);

    /// <param name="accessoryId">One that doesn't exist changes nothing.</param>
    public void UpdateReticle(int accessoryId)
    {
        // Iron sights have no reticle.
        if (_weaponUpgradeRecord?.weaponRecord is { defaultReticleItemId: > 0 } && Find(accessoryId) is { } accessory)
            _firstPersonShootableWeapon?.ShowReticle(World.Content.Load<Texture>(accessory.accessoriesPath));
    }

    /// <inheritdoc cref="UpdateReticle"/>
    public void UpdateCrosshair(int accessoryId)
    {
        if (Find(accessoryId) is { } accessory && Get<Item>() is { } item && World.Content.Load<CrosshairData>(accessory.accessoriesPath) is { } crosshair)
            item.crosshair = crosshair;
    }

    /// <param name="statTrackItem">0 takes the counter of kills off.</param>
    public void UpdateStatTrak(int statTrackItem)
    {
        // Without a model or a record there is nothing to fit, as before Init.
        if (_firstPersonShootableWeapon is not { } model || _weaponUpgradeRecord is not { idWeapon: var weapon })
            return;
        // FitCounter empties the place before anything else, so 0, an unknown id or a weapon the
        // player doesn't own leaves no counter there.
        foreach (var place in model.StatTrakLocations)
            WeaponDecoration.FitCounter(place, statTrackItem, UserDBManager.userWeapons.GetRecordByWeaponId(weapon), Kills);
    }

    /// <summary>After a kill.</summary>
    public void RedrawStatTrak()
    {
        // Rewrites the digits of a counter that already hangs there and builds none; a place
        // without one is skipped.
        foreach (var place in _firstPersonShootableWeapon?.StatTrakLocations ?? [])
            place.GetInChildren<StatTrack3DView>(evenInactive: true)?.SetNumbers(Kills);
    }

    /// <summary>
    /// The counter isn't reached from here but through UpdateStatTrak; a type without a case does
    /// nothing.
    /// </summary>
    public void UpdateAccessoriesByType(WeaponAccessoriesType type, int accessoryId)
    {
        switch (type)
        {
            case WeaponAccessoriesType.Charms:
                UpdateCharm(accessoryId);
                break;
            case WeaponAccessoriesType.Crosshairs:
                UpdateCrosshair(accessoryId);
                break;
            case WeaponAccessoriesType.Reticles:
                UpdateReticle(accessoryId);
                break;
        }
    }

    private void Show(int charm, int crosshair, int reticle)
    {
        UpdateCharm(charm);
        UpdateCrosshair(crosshair);
        UpdateReticle(reticle);
    }

    private static WeaponAccessoriesRecord? Find(int id) => DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(id);
}
