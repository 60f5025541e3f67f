using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>The path of a bullet, which takes no time.</summary>
internal static class Bullet
{
    private const float Range = 300;

    /// <summary>The first thing that a bullet meets, apart from the shooter.</summary>
    public static bool TryHit(Vector3 from, Vector3 direction, SceneObject? shooter, out RayHit hit, float range = Range)
    {
        var room = new RayHits();
        var hits = room.Take(32);
        var count = Physics.RayCastAll(from, direction, hits, range, ~World.Current.Content.LayerMask("IgnoreRays", "Overlay", "Ragdoll", "Ui", "Effects"));
        for (var i = 0; i < count; i++)
        {
            if (shooter is not null && hits[i].Object.Transform.IsBelow(shooter.Transform))
                continue;
            hit = hits[i];
            return true;
        }
        hit = default;
        return false;
    }
}
