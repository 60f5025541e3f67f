/*
 * Answers ray and closest-point questions from its arguments alone and keeps no state between
 * calls. The ray methods return false for a miss; distance and normal describe a hit only after
 * true. Distance counts in lengths of the direction and has no upper limit here. The closest-point
 * methods give a pair of points for whatever lines they get, and the triangle one is put together
 * from the simpler ones for points and lines. RodShape and TriangleShape call in with their own
 * ends and corners, so all points of a call must share one space.
 */
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Where rays meet simple shapes, and the closest points of short lines and shapes. A line is given by its two ends.</summary>
internal static class SolidMath
{
    /// <summary>Box about the origin. A ray that starts inside meets nothing.</summary>
    public static bool RayBox(Vector3 from, Vector3 direction, Vector3 half, out float distance, out Vector3 normal)
    {
        distance = 0;
        normal = default;
        // Each axis bounds the box by two planes, and the ray is inside from the last entry to the
        // first exit. With half 1, a start at X = -3 and direction +X, near is 2 and far is 4: the
        // hit is at 2 with normal -X.
        var enter = float.NegativeInfinity;
        var leave = float.PositiveInfinity;
        var axis = 0;
        for (var i = 0; i < 3; i++)
        {
            // A ray along these planes never crosses them, so its start alone decides. This also
            // keeps the division below away from zero.
            if (MathF.Abs(direction[i]) < 1e-9f)
            {
                if (MathF.Abs(from[i]) > half[i])
                    return false;
                continue;
            }
            var inverse = 1 / direction[i];
            var near = (-MathF.CopySign(half[i], inverse) - from[i]) * inverse;
            var far = (MathF.CopySign(half[i], inverse) - from[i]) * inverse;
            if (near > enter)
                (enter, axis) = (near, i);
            leave = Math.Min(leave, far);
        }
        // A negative entry means a start inside or a box behind; an entry after the exit means the
        // ray passes by.
        if (enter < 0 || enter > leave)
            return false;
        distance = enter;
        normal[axis] = -MathF.CopySign(1, direction[axis]);
        return true;
    }

    /// <summary>A line with a radius: a ball when both ends are one.</summary>
    public static bool RayRod(Vector3 from, Vector3 direction, Vector3 a, Vector3 b, float radius, out float distance, out Vector3 normal)
    {
        distance = 0;
        normal = default;
        ClosestOnLine(from, a, b, out var nearest);
        if (Vector3.DistanceSquared(from, nearest) < radius * radius)
            return false;
        var best = float.PositiveInfinity;
        var axis = b - a;
        var length = axis.Length();
        if (length > 1e-6f)
        {
            axis /= length;
            var offset = from - a;
            // Taking away the parts along the axis leaves a flat problem: a ray against a circle
            // of the same radius.
            var across = direction - axis * Vector3.Dot(direction, axis);
            var side = offset - axis * Vector3.Dot(offset, axis);
            if (Solve(across.LengthSquared(), Vector3.Dot(across, side), side.LengthSquared() - radius * radius, out var t))
            {
                // The side was solved as if it had no ends, so a hit beyond them does not count;
                // the balls at the ends decide there.
                var along = Vector3.Dot(offset + direction * t, axis);
                if (along >= 0 && along <= length)
                    best = t;
            }
        }
        Ball(a);
        if (length > 1e-6f)
            Ball(b);
        if (float.IsPositiveInfinity(best))
            return false;
        distance = best;
        var point = from + direction * best;
        ClosestOnLine(point, a, b, out nearest);
        normal = Vector3.Normalize(point - nearest);
        return true;

        void Ball(Vector3 center)
        {
            // The 1 passed as the squared length of the direction holds only if callers give a
            // direction of length 1.
            var offset = from - center;
            if (Solve(1, Vector3.Dot(direction, offset), offset.LengthSquared() - radius * radius, out var t) && t < best)
                best = t;
        }

        static bool Solve(float a, float halfB, float c, out float t)
        {
            // Nearer root of a * t * t + 2 * halfB * t + c = 0. A ball of radius 1 whose middle is
            // 3 ahead has halfB -3 and c 8, so root is 1 and t is 2. A tiny a means a ray along
            // the axis, which meets no side.
            t = 0;
            var root = halfB * halfB - a * c;
            if (root < 0 || a < 1e-12f)
                return false;
            t = (-halfB - MathF.Sqrt(root)) / a;
            return t >= 0;
        }
    }

    /// <summary>Meets only the front, from which the corners run counter-clockwise.</summary>
    public static bool RayTriangle(Vector3 from, Vector3 direction, Vector3 a, Vector3 b, Vector3 c, out float distance, out Vector3 normal)
    {
        distance = 0;
        normal = Vector3.Cross(b - a, c - a);
        // The normal still has twice the face's area as its length. Facing, height, v and w all
        // carry that factor, so they can be compared before anything is divided.
        var facing = -Vector3.Dot(direction, normal);
        if (facing < 1e-12f)
            return false;
        var offset = from - a;
        var height = Vector3.Dot(offset, normal);
        if (height < 0)
            return false;
        // Gives v and w, the shares towards b and c, times facing. For corners (0,0,0), (1,0,0),
        // (0,1,0) and a ray down from (0.5, 0.25, 2), facing is 1, v is 0.5, w is 0.25 and the
        // distance is 2.
        var turned = Vector3.Cross(offset, direction);
        var v = Vector3.Dot(c - a, turned);
        var w = -Vector3.Dot(b - a, turned);
        // A hair more than the face, so that no ray slips through between two.
        var hair = facing * 1e-5f;
        if (v < -hair || w < -hair || v + w > facing + hair)
            return false;
        distance = height / facing;
        normal = Vector3.Normalize(normal);
        return true;
    }

    /// <summary>
    /// Returns the share of the way from a to b, 0 to 1; a line without length gives 0 and a.
    /// </summary>
    public static float ClosestOnLine(Vector3 point, Vector3 a, Vector3 b, out Vector3 nearest)
    {
        var along = b - a;
        var length = along.LengthSquared();
        var t = length < 1e-12f ? 0 : Math.Clamp(Vector3.Dot(point - a, along) / length, 0, 1);
        nearest = a + along * t;
        return t;
    }

    public static void ClosestOfLines(Vector3 a, Vector3 b, Vector3 c, Vector3 d, out Vector3 onFirst, out Vector3 onSecond)
    {
        var (u, v, w) = (b - a, d - c, a - c);
        var (uu, uv, vv) = (u.LengthSquared(), Vector3.Dot(u, v), v.LengthSquared());
        var (uw, vw) = (Vector3.Dot(u, w), Vector3.Dot(v, w));
        // Zero for parallel lines, where many pairs are equally close; s then starts from 0. The
        // limit below scales with both lengths, so it judges the angle and not the size.
        var bend = uu * vv - uv * uv;
        var s = bend > 1e-9f * uu * vv ? Math.Clamp((uv * vw - vv * uw) / bend, 0, 1) : 0;
        var t = vv < 1e-12f ? 0 : Math.Clamp((uv * s + vw) / vv, 0, 1);
        // Clamping t may have moved the second point, so s is solved again for it. For
        // (0,0,0)-(4,0,0) and (1,1,0)-(3,3,0), s starts at 0 and t is clamped to 0; only this step
        // moves s to 0.25, right below (1,1,0).
        if (uu > 1e-12f)
            s = Math.Clamp((uv * t - uw) / uu, 0, 1);
        onFirst = a + u * s;
        onSecond = c + v * t;
    }

    /// <summary>Box about the origin; both points are one when the line runs through it.</summary>
    public static void ClosestLineBox(Vector3 a, Vector3 b, Vector3 half, out Vector3 onLine, out Vector3 onBox)
    {
        var along = b - a;
        var t = 0f;
        // The squared distance is convex along the line, so its slope has one zero. The slope is piecewise straight: a few steps
        // find it exactly.
        var slope = Vector3.Dot(Outside(a, half), along);
        // A slope of zero or more at the start means the line only leads away, so t stays 0.
        if (slope < 0)
        {
            if (Vector3.Dot(Outside(b, half), along) <= 0)
            {
                t = 1;
            }
            else
            {
                // The zero stays between low and high, as the slope is negative at low and
                // positive at high.
                var (low, high) = (0f, 1f);
                for (var i = 0; i < 16; i++)
                {
                    var outside = Outside(a + along * t, half);
                    slope = Vector3.Dot(outside, along);
                    if (MathF.Abs(slope) < 1e-7f)
                        break;
                    if (slope < 0)
                        low = t;
                    else
                        high = t;
                    // Only axes on which the point is outside bend the curve. A step that leaves
                    // the bracket, or the -1 for no bend, is replaced by halving.
                    var bend = (outside.X != 0 ? along.X * along.X : 0) + (outside.Y != 0 ? along.Y * along.Y : 0) + (outside.Z != 0 ? along.Z * along.Z : 0);
                    var next = bend > 0 ? t - slope / bend : -1;
                    t = next > low && next < high ? next : (low + high) / 2;
                }
            }
        }
        onLine = a + along * t;
        onBox = Vector3.Clamp(onLine, -half, half);
    }

    public static void ClosestLineTriangle(Vector3 a, Vector3 b, Vector3 p, Vector3 q, Vector3 r, out Vector3 onLine, out Vector3 onTriangle)
    {
        var normal = Vector3.Cross(q - p, r - p);
        // Heights over the plane with opposite signs mean the line crosses it. Heights of 3 and -1
        // put the crossing at 3 / 4 of the way.
        var (above, below) = (Vector3.Dot(a - p, normal), Vector3.Dot(b - p, normal));
        if (above * below < 0)
        {
            var through = a + (b - a) * (above / (above - below));
            if (IsOver(through, p, q, r, normal))
            {
                onLine = onTriangle = through;
                return;
            }
        }
        // Without a crossing, the closest pair includes an end of the line or an edge of the
        // triangle, so both ends and three edges are tried. On a tie the earlier pair stays.
        onLine = a;
        onTriangle = ClosestOnTriangle(a, p, q, r, normal);
        var best = Vector3.DistanceSquared(onLine, onTriangle);
        if (a == b)
            return;
        Take(b, ClosestOnTriangle(b, p, q, r, normal), ref best, ref onLine, ref onTriangle);
        ClosestOfLines(a, b, p, q, out var first, out var second);
        Take(first, second, ref best, ref onLine, ref onTriangle);
        ClosestOfLines(a, b, q, r, out first, out second);
        Take(first, second, ref best, ref onLine, ref onTriangle);
        ClosestOfLines(a, b, r, p, out first, out second);
        Take(first, second, ref best, ref onLine, ref onTriangle);

        static void Take(Vector3 first, Vector3 second, ref float best, ref Vector3 onLine, ref Vector3 onTriangle)
        {
            var distance = Vector3.DistanceSquared(first, second);
            if (distance < best)
                (best, onLine, onTriangle) = (distance, first, second);
        }
    }

    /// <summary>
    /// Drops the point straight onto the face if it is over it, else takes the closest point of the
    /// three edges.
    /// </summary>
    private static Vector3 ClosestOnTriangle(Vector3 point, Vector3 p, Vector3 q, Vector3 r, Vector3 normal)
    {
        if (IsOver(point, p, q, r, normal))
            return point - normal * (Vector3.Dot(point - p, normal) / Math.Max(normal.LengthSquared(), 1e-20f));
        ClosestOnLine(point, p, q, out var best);
        ClosestOnLine(point, q, r, out var second);
        ClosestOnLine(point, r, p, out var third);
        if (Vector3.DistanceSquared(second, point) < Vector3.DistanceSquared(best, point))
            best = second;
        return Vector3.DistanceSquared(third, point) < Vector3.DistanceSquared(best, point) ? third : best;
    }

    /// <summary>
    /// Ignores the height and counts the edges as over. The normal must come from the same order of
    /// corners, or the signs turn round.
    /// </summary>
    private static bool IsOver(Vector3 point, Vector3 p, Vector3 q, Vector3 r, Vector3 normal) =>
        Vector3.Dot(Vector3.Cross(q - p, point - p), normal) >= 0
        && Vector3.Dot(Vector3.Cross(r - q, point - q), normal) >= 0
        && Vector3.Dot(Vector3.Cross(p - r, point - r), normal) >= 0;

    /// <summary>
    /// Way from the closest point of the box to this one, zero on each axis where it is within.
    /// </summary>
    private static Vector3 Outside(Vector3 point, Vector3 half) => point - Vector3.Clamp(point, -half, half);
}
