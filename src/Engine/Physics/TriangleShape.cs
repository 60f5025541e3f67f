/*
 * Holds three corners and hands rays and closest points to SolidMath. Their order matters to rays,
 * which meet only the side from which they run counter-clockwise; closest points are found from
 * both sides.
 */
using System.Numerics;
using Jitter2.LinearMath;

namespace Sixfold.Engine;

/// <summary>One face of a hollow mesh. Has no weight: such meshes only stand still.</summary>
internal sealed class TriangleShape(Collider collider, Vector3 a, Vector3 b, Vector3 c) : ColliderShape(collider)
{
    public (Vector3 A, Vector3 B, Vector3 C) Corners => (a, b, c);

    protected override Vector3 Middle => (a + b + c) / 3;

    /// <summary>
    /// Inertia and mass are the same for every face, whatever its size; only the centre follows the
    /// corners.
    /// </summary>
    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass) =>
        (inertia, com, mass) = (JSymmetricMatrix.Identity, Middle.ToJitter(), 1);

    protected override bool RayCore(Vector3 from, Vector3 direction, out float distance, out Vector3 normal) =>
        SolidMath.RayTriangle(from, direction, a, b, c, out distance, out normal);

    protected override void ClosestCore(Vector3 start, Vector3 end, out Vector3 onLine, out Vector3 onCore) =>
        SolidMath.ClosestLineTriangle(start, end, a, b, c, out onLine, out onCore);

    protected override Vector3 Farthest(Vector3 direction)
    {
        var (x, y, z) = (Vector3.Dot(a, direction), Vector3.Dot(b, direction), Vector3.Dot(c, direction));
        // On a tie the earlier corner wins.
        return x >= y && x >= z ? a : y >= z ? b : c;
    }
}
