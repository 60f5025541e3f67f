using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Desktop;

/// <summary>What somebody who knows the map sees at a glance: where the next enemy is, or how to get to him.</summary>
internal static class FoeSeeker
{
    /// <summary>Metres above the feet that a shot is best aimed at.</summary>
    private const float ChestHeight = 1.2f;

    /// <summary>Metres to a bend of the way from which on the next one counts.</summary>
    private const float BendReach = 1;

    /// <summary>Metres around the eyes that belong to himself.</summary>
    private const float OwnBody = 0.6f;

    /// <returns>See the orders of <see cref="Driver"/>.</returns>
    public static string Describe(World world)
    {
        var everyone = world.FindAll<UserInfoTraker>();
        if (Camera.Main is not { } eye || everyone.FirstOrDefault(static one => one.IsLocalPlayer()) is not { } own || !IsAlive(own))
            return "none";
        var from = own.Transform.Position;
        var foes = everyone.Where(one => one.PlayerGameInfo is not null && !one.IsTeamate(own.GetTeam()) && IsAlive(one))
            .OrderBy(one => Vector3.DistanceSquared(one.Transform.Position, from)).ToArray();
        if (foes.Length == 0)
            return "none";
        if (foes.FirstOrDefault(foe => IsSeen(world, foe, eye)) is { } seen)
            return "seen " + Driver.DirectionOf(ChestOf(seen), eye);
        var way = new List<Vector3>();
        Navigation.FindPath(from, foes[0].Transform.Position, way);
        var next = way.Find(bend => Vector3.Distance(bend with { Y = from.Y }, from) > BendReach);
        return "hidden " + Driver.DirectionOf(next == default ? ChestOf(foes[0]) : next with { Y = next.Y + ChestHeight }, eye);
    }

    private static bool IsAlive(UserInfoTraker one) => one.Get<Health>() is { } health && health.IsAlive();

    private static Vector3 ChestOf(UserInfoTraker one) => one.Transform.Position + new Vector3(0, ChestHeight, 0);

    private static bool IsSeen(World world, UserInfoTraker foe, Camera eye)
    {
        var to = ChestOf(foe) - eye.Transform.Position;
        // Bullets begin at the eyes, too, but leave out who fires them.
        return Physics.RayCast(eye.Transform.Position + Vector3.Normalize(to) * OwnBody, to, out var hit, mask: ~world.Content.LayerMask("IgnoreRays", "Overlay", "Ragdoll", "Ui", "Effects"))
            && hit.Object.Transform.IsBelow(foe.Transform);
    }
}
