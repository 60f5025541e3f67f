/*
 * Walks the simulation's tree of boxes to find the colliders that a moving line, a resting line or
 * a turned box meets. Run goes down the tree nearer side first, measures each leaf by a ray or by
 * Sweep, and lets Insert keep the results in order. Both overlaps gather candidates through
 * Collect and then test each one exactly. The traversal stack and the candidate list belong to the
 * instance and are reused between calls, so one query must end before the next begins on the same
 * object.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Sixfold.Engine;

/// <summary>Answers casts and overlaps on the simulation's own tree of boxes.</summary>
internal sealed class Casts(PhysicsModule physics)
{
    /// <summary>A moved shape counts as touching from here on.</summary>
    public const float Touch = 0.0005f;

    private readonly DynamicTree tree = physics.Simulation.DynamicTree;
    /// <summary>
    /// Filled by Collect and emptied at the end of each overlap, so it holds on to no shapes
    /// between queries.
    /// </summary>
    private readonly List<ColliderShape> near = [];
    private int[] stack = new int[128];

    /// <summary>
    /// Fills the span with the nearest hits in rising distance and returns how many there are.
    /// Input that is not finite, a direction of no length or a negative length gives 0.
    /// </summary>
    public int Run(in Cast cast, Span<RayHit> hits)
    {
        if (!Finite.Accept(cast.End, "The start") || !Finite.Accept(cast.OtherEnd, "The start") || !Finite.Accept(cast.Direction, "The direction")
            || float.IsNaN(cast.Length) || !Finite.Accept(cast.Radius, "The radius") || hits.IsEmpty)
            return 0;
        var length = cast.Direction.Length();
        if (length < 1e-12f || cast.Length < 0)
            return 0;
        physics.Settle();
        var nodes = tree.Nodes;
        if (tree.Root < 0 || nodes.IsEmpty)
            return 0;

        // With unit length, distances along it are in world units, whatever length the caller's
        // direction had.
        var direction = cast.Direction / length;
        var middle = (cast.End + cast.OtherEnd) / 2;
        // Instead of moving a thick line through the tree, its middle is moved as a point and each
        // box is grown by the line's half extent plus the radius.
        var reach = Vector3.Abs(cast.End - middle) + new Vector3(Math.Max(0, cast.Radius));
        var inverse = new Vector3(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        var limit = cast.Length;
        var count = 0;
        var top = 0;
        Push(ref top, tree.Root);
        while (top > 0)
        {
            ref readonly var node = ref nodes[stack[--top]];
            // Tested again although the parent already passed it: the limit may have shrunk since
            // this node was pushed.
            if (!Meets(node, middle, inverse, reach, limit, out _))
                continue;
            if (!node.IsLeaf)
            {
                // The nearer side first: what it holds shortens the way for the other.
                var left = Meets(nodes[node.Left], middle, inverse, reach, limit, out var leftAt);
                var right = Meets(nodes[node.Right], middle, inverse, reach, limit, out var rightAt);
                if (left && right)
                {
                    // What is pushed last is popped first, so the farther side goes in before the
                    // nearer one.
                    Push(ref top, leftAt < rightAt ? node.Right : node.Left);
                    Push(ref top, leftAt < rightAt ? node.Left : node.Right);
                }
                else if (left || right)
                {
                    Push(ref top, left ? node.Left : node.Right);
                }
                continue;
            }
            if (node.Proxy is not ColliderShape shape || !Accepts(shape.Collider, cast.Mask, cast.Triggers))
                continue;
            float distance;
            Vector3 point, normal;
            if (cast.IsRay)
            {
                if (!shape.Ray(cast.End, direction, out distance, out normal) || distance > limit)
                    continue;
                point = cast.End + direction * distance;
            }
            else if (!Sweep(shape, cast.End, cast.OtherEnd, cast.Radius, direction, limit, out distance, out point, out normal))
            {
                continue;
            }
            Insert(hits, ref count, new RayHit(shape.Collider, point, normal, distance));
            // Only a full span may shorten the search, as until then farther hits still have room.
            // With room for one, the first hit at 4 rules out all boxes that begin beyond 4.
            if (count == hits.Length)
                limit = hits[count - 1].Distance;
        }
        return count;
    }

    /// <summary>
    /// How far a line with a radius can move until it touches. Each step goes as far as the plane between the two allows, so it
    /// never jumps through anything. What it touches already stops it only when it moves deeper.
    /// </summary>
    public static bool Sweep(ColliderShape shape, Vector3 a, Vector3 b, float radius, Vector3 direction, float length, out float distance, out Vector3 point, out Vector3 normal)
    {
        distance = 0;
        point = normal = default;
        // Closest works on the cores without their rounding, so the two touch when the cores are
        // this far apart.
        var full = radius + shape.Rounding;
        for (var i = 0; i < 32; i++)
        {
            var way = direction * distance;
            shape.Closest(a + way, b + way, out var onLine, out var onCore);
            var apart = onLine - onCore;
            var between = apart.Length();
            if (between < 1e-6f)
            {
                // Deep inside from the start: no side to name.
                if (distance == 0)
                    return false;
                point = onCore;
                normal = -direction;
                return true;
            }
            normal = apart / between;
            // The share of each unit of way that leads towards the shape. At zero or below, the
            // line moves alongside or away and can't come nearer.
            var closing = -Vector3.Dot(direction, normal);
            if (closing <= 1e-5f)
                return false;
            var gap = between - full;
            // The gap is negative when the two overlap from the start; moving deeper then gives a
            // hit at distance 0.
            if (gap <= Touch)
            {
                // Skims it by less than a hair. Where several meet in one corner, each would hold what the other lets go.
                if (closing < 0.01f && closing * (length - distance) < Touch)
                    return false;
                point = onCore + normal * shape.Rounding;
                return true;
            }
            // Stops half a Touch short of the plane, so that a flat side counts as touched in the
            // next round. A gap of 1 closing at 0.5 gives (1 - 0.00025) / 0.5 = 1.9995.
            distance += (gap - Touch / 2) / closing;
            if (distance > length)
                return false;
        }
        // Almost alongside: near enough to call it a touch.
        point = a + direction * distance;
        return true;
    }

    /// <summary>
    /// Finds what lies within the radius of the line from a to b; equal ends make it a ball.
    /// Returns how many colliders were written.
    /// </summary>
    public int Overlap(Vector3 a, Vector3 b, float radius, Span<Collider?> found, int mask, bool triggers)
    {
        if (!Finite.Accept(a, "The place") || !Finite.Accept(b, "The place") || !Finite.Accept(radius, "The radius"))
            return 0;
        physics.Settle();
        var reach = new Vector3(Math.Max(0, radius));
        Collect(Vector3.Min(a, b) - reach, Vector3.Max(a, b) + reach, near);
        var count = 0;
        foreach (var shape in near)
        {
            if (!Accepts(shape.Collider, mask, triggers))
                continue;
            shape.Closest(a, b, out var onLine, out var onCore);
            var full = radius + shape.Rounding;
            // Compared as squares to spare the root: radius 0.5 and rounding 0.25 meet up to a
            // distance of 0.75, that is 0.5625 squared.
            if (Vector3.DistanceSquared(onLine, onCore) <= full * full)
                Add(shape.Collider, found, ref count);
        }
        near.Clear();
        return count;
    }

    public int Overlap(Vector3 center, Vector3 size, Quaternion rotation, Span<Collider?> found, int mask, bool triggers)
    {
        if (!Finite.Accept(center, "The place") || !Finite.Accept(size, "The size") || !Finite.Is(rotation))
            return 0;
        physics.Settle();
        var half = Vector3.Max(Vector3.Abs(size) / 2, new Vector3(0.0005f));
        // Half the diagonal reaches every corner however the box is turned. Size 2 on each axis
        // gives about 1.73, so Collect may bring shapes that the exact test below drops.
        var reach = new Vector3(half.Length());
        Collect(center - reach, center + reach, near);
        var box = SupportPrimitives.CreateBox(half.ToJitter());
        var count = 0;
        foreach (var shape in near)
        {
            if (!Accepts(shape.Collider, mask, triggers))
                continue;
            ref var place = ref shape.RigidBody.Data;
            if (NarrowPhase.Overlap(box, shape, rotation.ToJitter(), place.Orientation, center.ToJitter(), place.Position))
                Add(shape.Collider, found, ref count);
        }
        near.Clear();
        return count;
    }

    /// <summary>All shapes whose boxes touch this one.</summary>
    public void Collect(Vector3 min, Vector3 max, List<ColliderShape> into)
    {
        // Starts from an empty list, so the caller's earlier content is lost. The result is only a
        // rough choice by boxes; layer, trigger and exact shape are left to the caller.
        into.Clear();
        var nodes = tree.Nodes;
        if (tree.Root < 0 || nodes.IsEmpty)
            return;
        var box = new JBoundingBox(min.ToJitter(), max.ToJitter());
        var top = 0;
        Push(ref top, tree.Root);
        while (top > 0)
        {
            ref readonly var node = ref nodes[stack[--top]];
            if (node.ExpandedBox.Disjoint(box))
                continue;
            if (!node.IsLeaf)
            {
                Push(ref top, node.Left);
                Push(ref top, node.Right);
            }
            else if (node.Proxy is ColliderShape shape)
            {
                into.Add(shape);
            }
        }
    }

    /// <summary>
    /// The shift binds before the and: layer 3 passes a mask of 8, as 8 &gt;&gt; 3 is 1.
    /// </summary>
    private static bool Accepts(Collider collider, int mask, bool triggers) =>
        (triggers || !collider.IsTrigger) && (mask >> collider.Owner.Layer & 1) != 0 && !collider.IsDestroyed;

    private static void Add(Collider collider, Span<Collider?> found, ref int count)
    {
        // Meshes come in many pieces.
        for (var i = 0; i < count; i++)
            if (found[i] == collider)
                return;
        // A full span drops further colliders silently, so the count never exceeds its length.
        if (count < found.Length)
            found[count++] = collider;
    }

    /// <summary>Keeps the nearest hits in their order, one for each collider.</summary>
    private static void Insert(Span<RayHit> hits, ref int count, RayHit hit)
    {
        // A collider already listed keeps only its nearer hit. The farther one is taken out and
        // the gap closed, so the new hit can be sorted in like any other.
        for (var i = 0; i < count; i++)
        {
            if (hits[i].Collider != hit.Collider)
                continue;
            if (hits[i].Distance <= hit.Distance)
                return;
            hits[(i + 1)..count].CopyTo(hits[i..]);
            count--;
            break;
        }
        var at = count;
        while (at > 0 && hits[at - 1].Distance > hit.Distance)
            at--;
        // Reached only when the span is full and nothing in it is farther than the new hit.
        if (at == hits.Length)
            return;
        if (count < hits.Length)
            count++;
        // Moves the farther hits back by one, and in a full span the last falls out: 1, 3, 5 with
        // a new 2 becomes 1, 2, 3.
        for (var i = count - 1; i > at; i--)
            hits[i] = hits[i - 1];
        hits[at] = hit;
    }

    /// <summary>
    /// A component near zero becomes a huge number with its sign kept, not infinity, which times 0
    /// in Meets would be no number.
    /// </summary>
    private static float Inverse(float value) => 1 / (MathF.Abs(value) < 1e-12f ? MathF.CopySign(1e-12f, value) : value);

    /// <summary>
    /// Intersects the stretches of way that lie between the box's sides on each axis. A box from 2
    /// to 3 with reach 0.5, seen from 0 along +X, is entered at 1.5 and left at 3.5, so a limit of
    /// 1 misses it.
    /// </summary>
    private static bool Meets(in DynamicTree.Node node, Vector3 from, Vector3 inverse, Vector3 reach, float limit, out float at)
    {
        var first = (node.ExpandedBox.Min.ToSystem() - reach - from) * inverse;
        var second = (node.ExpandedBox.Max.ToSystem() + reach - from) * inverse;
        var near = Vector3.Min(first, second);
        var far = Vector3.Max(first, second);
        // Starting inside gives 0. For a box behind the start the far side is negative, so the
        // test below fails.
        at = Math.Max(0, Math.Max(near.X, Math.Max(near.Y, near.Z)));
        return at <= Math.Min(limit, Math.Min(far.X, Math.Min(far.Y, far.Z)));
    }

    private void Push(ref int top, int node)
    {
        // Doubles when full and keeps the larger array for later queries.
        if (top == stack.Length)
            Array.Resize(ref stack, top * 2);
        stack[top++] = node;
    }
}
