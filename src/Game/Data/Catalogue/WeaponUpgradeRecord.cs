namespace Sixfold.Game.Data;

/// <summary>A level of a weapon, with all that decides a fight.</summary>
public sealed class WeaponUpgradeRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;

    /// <summary>0 for the weapon as it comes.</summary>
    [DBField("upgradeLevel")] public int upgradeLevel;

    [DBField("idWeapon")] public int idWeapon;

    /// <summary>Per bullet.</summary>
    [DBField("damage")] public float damage;

    [DBField("headDamageMultiplier")] public float headDamageMultiplier;
    [DBField("bulletsPerShot")] public int bulletsPerShot;

    /// <summary>Seconds between shots.</summary>
    [DBField("firingRate")] public float firingRate;

    /// <summary>How far a bullet strays from the hip, in 360ths of its way.</summary>
    [DBField("spread")] public float spread;

    [DBField("recoilForce")] public float recoilForce;

    /// <summary>Metres.</summary>
    [DBField("firingDistance")] public float firingDistance;

    [DBField("firingDistanceOnAim")] public float firingDistanceOnAim;
    [DBField("reloadSpeedMultiplier")] public float reloadSpeedMultiplier;
    [DBField("clipSize")] public int clipSize;
    [DBField("clipCount")] public int clipCount;

    /// <summary>Seconds on target before the first shot.</summary>
    [DBField("delayBeforeFiring")] public float delayBeforeFiring;

    /// <summary>Of a grenade's effect, in metres.</summary>
    [DBField("radius")] public float radius;

    /// <summary>Of a grenade's effect, in seconds.</summary>
    [DBField("time")] public float time;

    [DBLink(typeof(WeaponTable), "idWeapon", "id")] public WeaponRecord? weaponRecord;
    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? itemRecord;

    private int _power;

    /// <summary>One number to compare weapons by. Computed once.</summary>
    public int Power
    {
        get
        {
            if (_power == 0)
                _power = WeaponPower.Of(damage * bulletsPerShot, clipSize, firingRate, delayBeforeFiring, reloadSpeedMultiplier, firingDistance, headDamageMultiplier);
            return _power;
        }
    }
}
