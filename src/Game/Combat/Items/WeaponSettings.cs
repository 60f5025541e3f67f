using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Gives an item the numbers and sounds of a weapon of the catalogue, and tells everyone which it is.</summary>
public sealed class WeaponSettings : Component
{
    /// <summary>Null only before <see cref="Init"/>.</summary>
    public WeaponUpgradeRecord? WeaponUpgradeRecord { get; private set; }

    public void Init(WeaponUpgradeRecord record)
    {
        WeaponUpgradeRecord = record;
        Get<UsableItem>()?.Apply(record);
        ShowReticle(record.weaponRecord);
    }

    private void ShowReticle(WeaponRecord? weapon)
    {
        if (weapon is not null && WeaponTable.GetWeaponDefaultAccessoriesByType(weapon.id, WeaponAccessoriesType.Reticles) is { } reticle)
            Get<Item>()?.firstPersonObject?.Get<FirstPersonShootableWeaponProperties>()?.ShowReticle(World.Content.Load<Texture>(reticle.accessoriesPath));
    }
}
