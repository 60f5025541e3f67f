using System.Globalization;
using System.Text;
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>
/// How long each weapon takes to defeat a player. Assumes 100 health without armour, hits on the body only, a steady
/// hand on a target as wide as a circle of 0.3 m radius, and 2 seconds for a reload of factor 1.
/// </summary>
internal static class FightReport
{
    private const float Health = 100;
    private const float TargetRadius = 0.3f;
    private const float ReloadSeconds = 2;

    private static readonly float[] Distances = [2, 5, 10, 15, 30, 50];

    public static string Write(Tables tables)
    {
        var text = new StringBuilder("Seconds to defeat a player (100 health, body hits), from the hip / aiming, at ");
        text.AppendLine(string.Join(", ", Distances) + " metres; with rank and price:");
        foreach (var level in tables["WeaponUpgrade"])
        {
            var weapon = tables["Weapon"].Find(weapon => weapon.Id == level.Int("idWeapon"))!;
            var name = level.Int("upgradeLevel") == 0 ? weapon["weaponName"] : $"{weapon["weaponName"]}+{level["upgradeLevel"]}";
            text.Append(CultureInfo.InvariantCulture, $"  {name,-12}{(WeaponClass)weapon.Int("weaponClass"),-14}");
            foreach (var distance in Distances)
                text.Append(CultureInfo.InvariantCulture, $"{Time(weapon, level, distance, false),6}/{Time(weapon, level, distance, true),-6}");
            text.AppendLine(Price(tables.FindItem(level.Int("idItem"))));
        }

        return text.ToString();
    }

    /// <returns>Infinity for what can't be done.</returns>
    public static float Seconds(Record weapon, Record level, float distance, bool isAiming)
    {
        var kind = (WeaponClass)weapon.Int("weaponClass");
        if (distance > level.Number(isAiming ? "firingDistanceOnAim" : "firingDistance") || (isAiming && kind == WeaponClass.Grenade))
            return float.PositiveInfinity;
        if (kind == WeaponClass.Grenade)
            return level.Number("time");

        // A bullet leaves its line by an even share of spread / 360 of the distance; aiming keeps all but pellets on it.
        var stray = isAiming && kind != WeaponClass.Shotgun ? 0 : distance * level.Number("spread") / 360;
        var hits = stray > TargetRadius ? TargetRadius / stray : 1;
        var shots = MathF.Ceiling(Health / (level.Number("damage") * level.Int("bulletsPerShot") * hits) - 0.001f);
        var reloads = kind == WeaponClass.Knife ? 0 : MathF.Ceiling(shots / level.Int("clipSize")) - 1;
        return level.Number("delayBeforeFiring")
            + (shots - 1) * level.Number("firingRate")
            + reloads * ReloadSeconds * level.Number("reloadSpeedMultiplier");
    }

    private static string Time(Record weapon, Record level, float distance, bool isAiming) =>
        Seconds(weapon, level, distance, isAiming) is var seconds && float.IsFinite(seconds) ? seconds.ToString("0.00", CultureInfo.InvariantCulture) : "-";

    private static string Price(Record? item) =>
        item is null ? "" : string.Create(CultureInfo.InvariantCulture, $"  {item.Int("requiredRank"),2} {item["cost"],6} {(MoneyType)item.Int("idMoneyType")}");
}
