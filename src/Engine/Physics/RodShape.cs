/*
 * Places a capsule about the collider's origin, its centre line running from -top to top along Y.
 * Rays and closest points go to SolidMath; ClosestCore answers for the bare centre line, while
 * Rounding gives the radius around it.
 */
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>An upright capsule; a ball when its reach is 0.</summary>
internal sealed class RodShape(Collider collider, float radius, float reach) : ColliderShape(collider)
{
    private readonly Vector3 top = new(0, reach, 0);

    public override float Rounding => radius;

    /// <summary>From the middle to the centre of either cap.</summary>
    public float Reach => reach;

    protected override bool RayCore(Vector3 from, Vector3 direction, out float distance, out Vector3 normal) =>
        SolidMath.RayRod(from, direction, -top, top, radius, out distance, out normal);

    protected override void ClosestCore(Vector3 a, Vector3 b, out Vector3 onLine, out Vector3 onCore)
    {
        if (reach > 0)
        {
            SolidMath.ClosestOfLines(a, b, -top, top, out onLine, out onCore);
            return;
        }
        // Without reach the centre line is one point, the origin.
        onCore = Vector3.Zero;
        SolidMath.ClosestOnLine(onCore, a, b, out onLine);
    }

    /// <summary>
    /// The cap's farthest point, moved to the end the direction leans to: radius 0.5, reach 1 and
    /// straight down give Y = -1.5.
    /// </summary>
    protected override Vector3 Farthest(Vector3 direction)
    {
        var length = direction.Length();
        var round = length > 1e-12f ? direction * (radius / length) : new Vector3(0, radius, 0);
        return round + (direction.Y < 0 ? -top : top);
    }
}
