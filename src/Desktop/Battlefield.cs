using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Desktop;

/// <summary>What somebody who knows the map sees at a glance, and the hand of fate for whoever needs a certain outcome.</summary>
internal sealed class Battlefield(World world)
{
    /// <summary>Metres above the feet that a shot is best aimed at.</summary>
    private const float ChestHeight = 1.2f;

    /// <summary>Metres to a bend of the way from which on the next one counts.</summary>
    private const float BendReach = 1;

    /// <summary>Metres around the eyes that belong to himself.</summary>
    private const float OwnBody = 0.6f;

    /// <summary>The weakest weapon needs fewer for the strongest armour.</summary>
    private const int MostHits = 50;

    /// <returns>See the orders of <see cref="Driver"/>.</returns>
    public string DescribeFoe()
    {
        if (Camera.Main is not { } eye || FindOwn() is not { } own || FindFoes(own) is not [var nearest, ..] foes)
            return "none";
        if (foes.FirstOrDefault(foe => IsSeen(foe, eye)) is { } seen)
            return "seen " + Driver.DirectionOf(ChestOf(seen), eye);
        var from = own.Transform.Position;
        var way = new List<Vector3>();
        Navigation.FindPath(from, nearest.Transform.Position, way);
        var next = way.Find(bend => Vector3.Distance(bend with { Y = from.Y }, from) > BendReach);
        return "hidden " + Driver.DirectionOf(next == default ? ChestOf(nearest) : next + new Vector3(0, ChestHeight, 0), eye);
    }

    /// <summary>The player defeats the nearest enemy, or the other way round.</summary>
    /// <returns>False while one of them is dead or nothing can harm him.</returns>
    public bool Decide(bool wins)
    {
        if (FindOwn() is not { } own || FindFoes(own) is not [var foe, ..])
            return false;
        var (winner, loser) = wins ? (own, foe) : (foe, own);
        // The other players believe no more of one hit than the weapon can do.
        var weapon = winner.Get<UserInfoTraker>()?.GetCurrentWeaponItem()?.Get<WeaponSettings>()?.WeaponUpgradeRecord;
        for (var hits = 0; loser.IsAlive() && hits < MostHits; hits++)
            loser.Damage(weapon?.damage ?? loser.MaxValue, ChestOf(loser), Vector3.Zero, 1, 1, 0, weapon?.id ?? 0, winner.Owner);
        return !loser.IsAlive();
    }

    private static Vector3 ChestOf(Health one) => one.Transform.Position + new Vector3(0, ChestHeight, 0);

    private Health? FindOwn() => world.FindAll<Health>().FirstOrDefault(static one => one.IsAlive() && one.Get<UserInfoTraker>()?.IsLocalPlayer() is true);

    /// <summary>The nearest first. Zombies belong to no team.</summary>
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
