using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Desktop;

/// <summary>
/// Tells a driver of the program what a player who knows the map sees at a glance, and lets a fight end as a test needs it.
/// </summary>
internal sealed class Battlefield(World world)
{
    /// <summary>Metres above the feet that a shot is best aimed at.</summary>
    private const float ChestHeight = 1.2f;

    /// <summary>Metres to a bend of the way from which on the next one counts.</summary>
    private const float BendReach = 1;

    /// <summary>Metres around the eyes in which a ray meets only the player's own body.</summary>
    private const float OwnBody = 0.6f;

    /// <summary>Enough for the weakest weapon against the strongest armour.</summary>
    private const int MostHits = 50;

    /// <returns>See the orders of <see cref="Driver"/>.</returns>
    public string DescribeFoe()
    {
        if (Camera.Main is not { } eye || FindOwn() is not { } own || FindFoes(own) is not [var nearest, ..] foes)
            return "none";
        if (foes.FirstOrDefault(foe => IsSeen(foe, eye)) is { } seen)
            return "seen " + Driver.DirectionOf(ChestOf(seen), eye);
        return "hidden " + DescribeWay(own, nearest.Transform.Position, eye);
    }

    /// <returns>See the orders of <see cref="Driver"/>; null while the player isn't there.</returns>
    public string? DescribeWay(SceneObject goal) =>
        Camera.Main is { } eye && FindOwn() is { } own ? DescribeWay(own, goal.Transform.Position, eye) : null;

    /// <summary>Lets the player defeat the nearest enemy, or be defeated by it.</summary>
    /// <returns>False while one of the two is dead or can't be harmed.</returns>
    public bool Decide(bool wins)
    {
        if (FindOwn() is not { } own || FindFoes(own) is not [var foe, ..])
            return false;
        var (winner, loser) = wins ? (own, foe) : (foe, own);
        // Hit several times, since the other clients count no more for one hit than the weapon can do.
        var weapon = winner.Get<UserInfoTraker>()?.GetCurrentWeaponItem()?.Get<WeaponSettings>()?.WeaponUpgradeRecord;
        for (var hits = 0; loser.IsAlive() && hits < MostHits; hits++)
            loser.Damage(weapon?.damage ?? loser.MaxValue, ChestOf(loser), Vector3.Zero, 1, 1, 0, weapon?.id ?? 0, winner.Owner);
        return !loser.IsAlive();
    }

    private static string DescribeWay(Health own, Vector3 goal, Camera eye)
    {
        var from = own.Transform.Position;
        var way = new List<Vector3>();
        Navigation.FindPath(from, goal, way);
        var next = way.Find(bend => Vector3.Distance(bend with { Y = from.Y }, from) > BendReach);
        return Driver.DirectionOf((next == default ? goal : next) + new Vector3(0, ChestHeight, 0), eye);
    }

    private static Vector3 ChestOf(Health one) => one.Transform.Position + new Vector3(0, ChestHeight, 0);

    private Health? FindOwn() => world.FindAll<Health>().FirstOrDefault(static one => one.IsAlive() && one.Get<UserInfoTraker>()?.IsLocalPlayer() is true);

    /// <summary>The player's enemies, the nearest first. Zombies belong to no team.</summary>
    private Health[] FindFoes(Health own)
    {
        var team = own.Get<UserInfoTraker>()!.GetTeam();
        return [.. world.FindAll<Health>().Where(one => one != own && one.IsAlive() && one.Get<UserInfoTraker>()?.IsTeamate(team) is not true)
            .OrderBy(one => Vector3.DistanceSquared(one.Transform.Position, own.Transform.Position))];
    }

    private bool IsSeen(Health foe, Camera eye)
    {
        var to = Vector3.Normalize(ChestOf(foe) - eye.Transform.Position);
        return Physics.RayCast(eye.Transform.Position + to * OwnBody, to, out var hit, mask: ~world.Content.LayerMask("IgnoreRays", "Overlay", "Ragdoll", "Ui", "Effects"))
            && hit.Object.Transform.IsBelow(foe.Transform);
    }
}
