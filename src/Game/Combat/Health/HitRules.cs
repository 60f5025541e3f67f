using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Limits the harm that another client reports to what the named weapon can do at best.</summary>
internal static class HitRules
{
    /// <summary>
    /// Seconds after a fighter's death in which a last grenade may still burst, or the news of it arrive over a bad line.
    /// </summary>
    private const double LastGrenadeTime = 10;

    /// <summary>Allows for numbers that were rounded on their way.</summary>
    private const float Tolerance = 1.01f;

    /// <param name="attacker">What hit; null when the sender doesn't control it. Only participants of the match hit anybody, no grenade by itself.</param>
    /// <returns>The harm that counts; 0 for an impossible hit.</returns>
    public static float Limit(Health victim, SceneObject? attacker, float amount, bool isHeadShot, int weaponUpgrade)
    {
        if (attacker?.Get<UserInfoTraker>()?.PlayerGameInfo is not { } by || by.team == victim.Get<UserInfoTraker>()?.GetTeam()
            || attacker.Get<Health>() is { TimeSinceDeath: > LastGrenadeTime }
            || DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgrade) is not { weaponRecord: { } weapon } record)
            return 0;
        return Math.Min(amount, MostOf(record, weapon.WeaponClass, isHeadShot) * MostSensitive(victim) * Tolerance);
    }

    /// <summary>It harms on its own, whatever has become of its thrower.</summary>
    public static bool IsGrenade(int weaponUpgrade) =>
        DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgrade)?.weaponRecord is { WeaponClass: WeaponClass.Grenade };

    /// <summary>The most harm of a hit, with every upgrade that makes the weapon stronger, and with bought bullets.</summary>
    private static float MostOf(WeaponUpgradeRecord record, WeaponClass weapon, bool isHeadShot)
    {
        var settings = GameSettings.Instance;
        var skill = App.GetSettings()?.PlayerSkillsSettings.GetMostWeaponDamageMultiplier(weapon) ?? 1;
        var isGun = weapon is not (WeaponClass.Knife or WeaponClass.Grenade);
        var gunFactor = isGun ? settings.weapon_damage_multiplier : 1;
        return record.damage * skill * gunFactor * (isGun ? 2 : 1) * (isHeadShot ? Math.Max(1, record.headDamageMultiplier * gunFactor) : 1);
    }

    private static float MostSensitive(Health victim)
    {
        var most = 1f;
        foreach (var part in victim.Hitboxes)
            most = Math.Max(most, part.DamageMultiplier);
        return most;
    }
}
