/*
 * Answers rays, closest points and farthest corners for a box centred on its own origin, whose
 * only state is its half extents; the farthest corner takes the sign of each component of the
 * direction.
 */
using System.Numerics;

namespace Sixfold.Engine;

internal sealed class BoxShape(Collider collider, Vector3 half) : ColliderShape(collider)
{
    public Vector3 Half => half;

    protected override bool RayCore(Vector3 from, Vector3 direction, out float distance, out Vector3 normal) =>
        SolidMath.RayBox(from, direction, half, out distance, out normal);

    protected override void ClosestCore(Vector3 a, Vector3 b, out Vector3 onLine, out Vector3 onCore) =>
        SolidMath.ClosestLineBox(a, b, half, out onLine, out onCore);

    protected override Vector3 Farthest(Vector3 direction) => Vector3.CopySign(half, direction);
}
