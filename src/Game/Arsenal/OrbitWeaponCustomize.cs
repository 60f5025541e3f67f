using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Arsenal;

/// <summary>Shows on the weapon below it what the player has equipped, or what is being tried on.</summary>
public sealed class OrbitWeaponCustomize : DIBehaviour
{
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private WeaponUpgradeRecord? weaponUpgradeRecord;

    /// <summary>Knives and grenades stay as they are.</summary>
    public void Init(WeaponUpgradeRecord record)
    {
        // The stage is inactive until the arsenal is opened, but a case may show its guns before.
        App.Inject(this);
        weaponUpgradeRecord = record.weaponRecord?.WeaponClass is null or WeaponClass.Knife or WeaponClass.Grenade ? null : record;
        ResetModel();
    }

    /// <summary>Shows the player's choice; a weapon that the player doesn't own shows what it comes with.</summary>
    public void ResetModel()
    {
        if (weaponUpgradeRecord is not { idWeapon: var weapon })
            return;
        if (UserDBManager.WasInited && UserDBManager.userWeapons.GetRecordByWeaponId(weapon) is { } own)
        {
            UpdateCharmModel(own.charmId);
            UpdateReticleModel(own.reticleId);
            UpdateStatTrak(own.equipStatTrackId);
            return;
        }
        UpdateCharmModel(WeaponTable.GetWeaponDefaultAccessoriesByType(weapon, WeaponAccessoriesType.Charms)?.id ?? 0);
        UpdateReticleModel(WeaponTable.GetWeaponDefaultAccessoriesByType(weapon, WeaponAccessoriesType.Reticles)?.id ?? 0);
        UpdateStatTrak(0);
    }

    /// <summary>Tries an accessory on. A crosshair is no part of the weapon: it shows in the first-person view.</summary>
    public void UpdateModelByType(WeaponAccessoriesType type, int accessoryId)
    {
        if (type == WeaponAccessoriesType.Charms)
            UpdateCharmModel(accessoryId);
        else if (type == WeaponAccessoriesType.Reticles)
            UpdateReticleModel(accessoryId);
    }

    /// <param name="accessoryId">One that doesn't exist takes the charm off.</param>
    public void UpdateCharmModel(int accessoryId)
    {
        foreach (var place in Places(WeaponDecoration.CharmPlace))
            WeaponDecoration.HangCharm(place, accessoryId, isMoved: false);
    }

    /// <param name="accessoryId">One that doesn't exist changes nothing.</param>
    public void UpdateReticleModel(int accessoryId)
    {
        if (weaponUpgradeRecord?.weaponRecord is not { defaultReticleItemId: > 0 }
            || DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(accessoryId) is not { } accessory)
            return;
        foreach (var sight in Owner.GetAllInChildren<FirstPersonShootableWeaponProperties>())
            sight.ShowReticle(World.Content.Load<Texture>(accessory.accessoriesPath));
    }

    /// <param name="statTrackItem">0 takes the counter of kills off.</param>
    public void UpdateStatTrak(int statTrackItem)
    {
        if (weaponUpgradeRecord is not { idWeapon: var weapon })
            return;
        foreach (var place in Places(WeaponDecoration.CounterPlace))
            WeaponDecoration.FitCounter(place, statTrackItem, UserDBManager.userWeapons.GetRecordByWeaponId(weapon), playerDataService.WeaponsKills.GetValueOrDefault(weapon));
    }

    /// <summary>A pair has two of each.</summary>
    private IEnumerable<SceneObject> Places(string name) => Transform.Children.Select(model => model.Owner.FindDeep(name)).OfType<SceneObject>();
}
