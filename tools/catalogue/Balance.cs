using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>
/// Keeps every gun worth having: none is the best at every distance, none is only a better copy of another of its class, those of a higher
/// rank show more power, and those that players begin with can still win.
/// </summary>
internal static class Balance
{
    /// <summary>Metres at which fights happen.</summary>
    private static readonly float[] Distances = [5, 15, 30];

    /// <summary>A difference that one feels.</summary>
    private const float Felt = 1.05f;

    /// <summary>How many times as long a gun of the first rank may take as the quickest of its class, where it does best.</summary>
    private const float MostForBeginners = 2;

    public static void Check(Tables tables)
    {
        var guns = tables["WeaponUpgrade"]
            .Select(level => new Gun(tables["Weapon"].Find(weapon => weapon.Id == level.Int("idWeapon"))!, level, tables.FindItem(level.Int("idItem"))?.Int("requiredRank") ?? 1))
            .Where(gun => gun.Class is not (WeaponClass.Knife or WeaponClass.Grenade))
            .GroupBy(gun => gun.Level.Int("upgradeLevel"));
        foreach (var rivals in guns.Select(group => group.ToList()).Where(rivals => rivals.Count > 1))
            foreach (var gun in rivals)
                Check(gun, rivals);
        CheckPower([.. guns.Where(group => group.Key == 0).SelectMany(group => group).OrderBy(gun => gun.Rank)]);
    }

    /// <summary>A new rank offers guns whose number is above all that the player knows.</summary>
    private static void CheckPower(List<Gun> guns)
    {
        foreach (var gun in guns)
            if (guns.Find(other => other.Rank < gun.Rank && other.Power >= gun.Power) is { } earlier)
                gun.Level.Source.Error("damage", $"{gun.Name} of rank {gun.Rank} shows the power {gun.Power}, no more than {earlier.Name} of rank {earlier.Rank} with {earlier.Power}");
    }

    private static void Check(Gun gun, List<Gun> all)
    {
        if (Distances.All(distance => all.TrueForAll(other => other.Time(distance) >= gun.Time(distance))))
            gun.Level.Source.Error("damage", $"no gun defeats a player faster than {gun.Name} at {string.Join(", ", Distances)} metres: nothing else would be carried");
        if (gun.Time(Distances[0]) == 0)
            gun.Level.Source.Error("damage", $"{gun.Name} defeats a player with one shot at the body");
        var kin = all.FindAll(other => other != gun && other.Class == gun.Class);
        if (kin.Find(other => other.Virtues.Zip(gun.Virtues).All(pair => pair.First * Felt >= pair.Second)) is { } better)
            gun.Level.Source.Error("damage", $"{gun.Name} does nothing better than {better.Name}");
        if (gun.Rank == 1 && kin.Count > 0 && !Distances.Any(distance => gun.Time(distance) <= MostForBeginners * kin.Min(other => other.Time(distance))))
            gun.Level.Source.Error("damage", $"{gun.Name} is no match for any other {gun.Class}");
    }

    private sealed record Gun(Record Weapon, Record Level, int Rank)
    {
        public string Name => Weapon["weaponName"];

        public WeaponClass Class => (WeaponClass)Weapon.Int("weaponClass");

        public int Power { get; } = WeaponPower.Of(
            Level.Number("damage") * Level.Int("bulletsPerShot"), Level.Int("clipSize"), Level.Number("firingRate"), Level.Number("delayBeforeFiring"),
            Level.Number("reloadSpeedMultiplier"), Level.Number("firingDistance"), Level.Number("headDamageMultiplier"));

        /// <summary>What one may like it for; more is better.</summary>
        public IEnumerable<float> Virtues =>
        [
            .. Distances.Select(distance => 1 / (Time(distance) + 0.1f)),
            Level.Number("firingDistance"),
            Level.Number("firingDistanceOnAim"),
            Level.Number("damage") * Level.Int("bulletsPerShot") * Level.Int("clipSize"),
            Level.Number("damage") * Level.Number("headDamageMultiplier"),
            1 / Level.Number("reloadSpeedMultiplier"),
            1 / (1 + Level.Number("recoilForce")),
            1 / (1 + Level.Number("spread")),
        ];

        /// <summary>Seconds to defeat a player, from the hip or aiming; infinity out of reach.</summary>
        public float Time(float distance) => Math.Min(FightReport.Seconds(Weapon, Level, distance, false), FightReport.Seconds(Weapon, Level, distance, true));
    }
}
