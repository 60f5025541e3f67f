/*
 * Wraps a cloud of points in a convex shape that is never built as faces: the simulation's narrow
 * phase only asks for the point farthest along a direction. Cloud answers that for the points and
 * Line for a segment, so RayCore and ClosestCore can hand both to NarrowPhase. MeshCollider makes
 * these shapes, with the points already scaled.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Sixfold.Engine;

/// <summary>The tight wrapping of a cloud of points.</summary>
internal sealed class HullShape(Collider collider, Vector3[] points, Vector3 middle) : ColliderShape(collider)
{
    private readonly Cloud cloud = new(points, middle);

    public ReadOnlySpan<Vector3> Points => points;

    protected override Vector3 Middle => middle;

    protected override bool RayCore(Vector3 from, Vector3 direction, out float distance, out Vector3 normal)
    {
        var found = NarrowPhase.RayCast(cloud, from.ToJitter(), direction.ToJitter(), out distance, out var facing);
        normal = facing.ToSystem();
        // A hit at distance zero is no hit, which leaves out a ray that starts inside.
        return found && distance > 0;
    }

    protected override void ClosestCore(Vector3 a, Vector3 b, out Vector3 onLine, out Vector3 onCore)
    {
        // Line lies around its own origin, so it gets half the way and is then placed at the
        // middle: from (0,0,0) to (0,2,0) it reaches (0,1,0) either way from (0,1,0).
        var line = new Line((b - a) / 2);
        if (NarrowPhase.Distance(cloud, line, JQuaternion.Identity, ((a + b) / 2).ToJitter(), out var first, out var second, out _, out _))
            (onCore, onLine) = (first.ToSystem(), second.ToSystem());
        else
            onCore = onLine = (a + b) / 2;
    }

    protected override Vector3 Farthest(Vector3 direction) => cloud.Farthest(direction);

    private readonly struct Cloud(Vector3[] points, Vector3 middle) : ISupportMappable
    {
        public Vector3 Farthest(Vector3 direction)
        {
            // Needs at least one point; among equally far ones the first wins.
            var best = points[0];
            var most = Vector3.Dot(best, direction);
            foreach (var point in points)
            {
                var reach = Vector3.Dot(point, direction);
                if (reach > most)
                    (best, most) = (point, reach);
            }
            return best;
        }

        public void SupportMap(in JVector direction, out JVector result) => result = Farthest(direction.ToSystem()).ToJitter();

        public void GetCenter(out JVector point) => point = middle.ToJitter();
    }

    private readonly struct Line(Vector3 reach) : ISupportMappable
    {
        /// <summary>
        /// The ends are reach and -reach; a direction square to the line takes reach.
        /// </summary>
        public void SupportMap(in JVector direction, out JVector result) =>
            result = (Vector3.Dot(direction.ToSystem(), reach) < 0 ? -reach : reach).ToJitter();

        public void GetCenter(out JVector point) => point = default;
    }
}
