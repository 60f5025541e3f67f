using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>The path of a bullet, which takes no time.</summary>
internal static class Bullet
{
    private const float Range = 300;

    private static int Solid => ~World.Current.Content.LayerMask("IgnoreRays", "Overlay", "Ragdoll", "Ui", "Effects");

    /// <summary>
    /// The first thing that a bullet meets, apart from the shooter. The colliders of maps are plain boxes, for those who walk there. A bullet
    /// meets what is seen, or it would end in the air beside a tree. Where that stands out of the boxes without being in anybody's way, as a
    /// door's frame, a trigger leads the bullet to it.
    /// </summary>
    /// <param name="isInside">It may begin in the side of a piece, whose other side stops it.</param>
    public static bool TryHit(Vector3 from, Vector3 direction, SceneObject? shooter, out RayHit hit, float range = Range, int layers = Physics.AllLayers, bool isInside = false)
    {
        hit = default;
        var room = new RayHits();
        var hits = room.Take(32);
        var count = Physics.RayCastAll(from, direction, hits, range, Solid & layers, triggers: true);
        var map = World.Current.Content.LayerOf("Map");
        var end = float.PositiveInfinity;
        ModelRenderer? last = null;
        foreach (ref readonly var next in hits[..count])
        {
            if (next.Distance >= end)
                break;
            if (shooter is not null && next.Object.Transform.IsBelow(shooter.Transform))
                continue;
            if (next.Object.Layer != map || FindPiece(next.Object) is not { } piece)
            {
                if (next.Collider.IsTrigger)
                    continue;
                hit = next;
                return true;
            }
            // One search goes all the way, and pieces often have several colliders.
            if (piece == last)
                continue;
            last = piece;
            // The piece may stand out of its colliders.
            var way = Math.Min(range, end);
            if (!piece.TryMeet(from, direction, ref way, out var normal, isInside))
                continue;
            end = way;
            hit = new RayHit(next.Collider, from + direction * end, normal, end);
        }
        return end < float.PositiveInfinity;
    }

    /// <summary>The first thing that would stop a bullet between two points. It hides them from each other, too.</summary>
    public static bool TryStop(Vector3 from, Vector3 to, SceneObject? shooter, out RayHit hit, int layers = Physics.AllLayers, bool isInside = false)
    {
        var way = to - from;
        var length = way.Length();
        return TryHit(from, way / Math.Max(length, 1e-5f), shooter, out hit, length, layers, isInside);
    }

    /// <summary>Whether a thing that is thrown would begin its way in or behind a collider.</summary>
    public static bool IsBlocked(Vector3 from, Vector3 direction, SceneObject thrower, float range)
    {
        var room = new RayHits();
        var hits = room.Take(32);
        var count = Physics.RayCastAll(from, direction, hits, range, Solid);
        foreach (ref readonly var next in hits[..count])
            if (!next.Object.Transform.IsBelow(thrower.Transform))
                return true;
        return false;
    }

    /// <summary>What is drawn of a piece of the map. Some of its colliders are objects of their own, since they are turned.</summary>
    private static ModelRenderer? FindPiece(SceneObject collider) =>
        (collider.Get<ModelRenderer>() ?? collider.Transform.Parent?.Owner.Get<ModelRenderer>()) is { IsActiveAndEnabled: true, Model: not null } piece ? piece : null;
}
