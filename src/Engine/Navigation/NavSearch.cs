using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Finds the short way over a mesh. Its buffers are kept for the next search.</summary>
internal sealed class NavSearch
{
    private readonly PriorityQueue<int, float> open = new();
    private readonly List<NavMesh.Opening> corridor = [];
    private readonly List<Vector3> bends = [];
    private Step[] steps = [];
    private int search;

    /// <summary>
    /// Fills in the bends of the way, its end included. False when the end can't be reached; the way then leads to the place
    /// nearest to it.
    /// </summary>
    public bool Find(NavMesh mesh, int from, Vector3 start, int to, Vector3 end, int areas, List<Vector3> way)
    {
        way.Clear();
        if (steps.Length < mesh.Fields.Length)
            steps = new Step[mesh.Fields.Length];
        search++;
        open.Clear();
        var (first, goal) = (mesh.FieldIndex(from), mesh.FieldIndex(to));
        steps[first] = new Step(search, -1, -1, 0, start, false);
        open.Enqueue(first, 0);
        var (nearest, least) = (first, Vector3.DistanceSquared(start, end));
        while (open.TryDequeue(out var at, out _))
        {
            ref var here = ref steps[at];
            if (here.IsDone)
                continue;
            here.IsDone = true;
            if (at == goal)
            {
                nearest = at;
                break;
            }
            var field = mesh.Fields[at];
            for (var i = field.FirstOpening; i < field.EndOpening; i++)
            {
                ref readonly var opening = ref mesh.Openings[i];
                if ((areas >> mesh.Fields[opening.To].Area & 1) == 0)
                    continue;
                var through = Through(opening, here.Point, end);
                var cost = here.Cost + Vector3.Distance(here.Point, through);
                ref var next = ref steps[opening.To];
                if (next.Search == search && (next.IsDone || next.Cost <= cost))
                    continue;
                next = new Step(search, at, i, cost, through, false);
                var left = Vector3.Distance(through, end);
                open.Enqueue(opening.To, cost + left);
                if (left * left < least)
                    (nearest, least) = (opening.To, left * left);
            }
        }

        corridor.Clear();
        for (var at = nearest; steps[at].From >= 0; at = steps[at].From)
            corridor.Add(mesh.Openings[steps[at].Opening]);
        corridor.Reverse();
        var isReached = nearest == goal;
        var last = isReached ? end : steps[nearest].Point;
        Tighten(start, last);
        Straighten(mesh, from, start, areas, way);
        return isReached;
    }

    /// <summary>Where one goes through on the way to the end.</summary>
    private static Vector3 Through(in NavMesh.Opening opening, Vector3 from, Vector3 end)
    {
        var line = opening.Right - opening.Left;
        var way = end - from;
        // Openings run along one axis, so the crossing is found on the other.
        var isAlongX = MathF.Abs(line.X) > MathF.Abs(line.Z);
        var length = isAlongX ? line.X : line.Z;
        if (MathF.Abs(length) < 1e-4f)
            return opening.Left;
        var ahead = isAlongX ? way.Z : way.X;
        var distance = isAlongX ? opening.Left.Z - from.Z : opening.Left.X - from.X;
        var t = MathF.Abs(ahead) > 1e-4f && distance / ahead > 0 ? Math.Min(distance / ahead, 1) : 0;
        var crossing = isAlongX ? from.X + way.X * t - opening.Left.X : from.Z + way.Z * t - opening.Left.Z;
        return opening.Left + line * Math.Clamp(crossing / length, 0, 1);
    }

    /// <summary>Pulls a string through the openings: only where it would leave them it bends.</summary>
    private void Tighten(Vector3 start, Vector3 end)
    {
        bends.Clear();
        var (apex, left, right) = (start, start, start);
        var (leftAt, rightAt) = (0, 0);
        for (var i = 0; i <= corridor.Count; i++)
        {
            var newLeft = i < corridor.Count ? corridor[i].Left : end;
            var newRight = i < corridor.Count ? corridor[i].Right : end;
            if (Turn(apex, right, newRight) >= 0)
            {
                if (Same(apex, right) || Turn(apex, left, newRight) < 0)
                {
                    (right, rightAt) = (newRight, i);
                }
                else
                {
                    Bend(left, leftAt);
                    (apex, right, i) = (left, left, leftAt);
                    rightAt = i;
                    continue;
                }
            }
            if (Turn(apex, left, newLeft) > 0)
                continue;
            if (Same(apex, left) || Turn(apex, right, newLeft) > 0)
            {
                (left, leftAt) = (newLeft, i);
            }
            else
            {
                Bend(right, rightAt);
                (apex, left, i) = (right, right, rightAt);
                leftAt = i;
            }
        }
        bends.Add(end);

        // Through the middle of the cells on both sides: a way along the border itself would brush what is closed on one side.
        void Bend(Vector3 at, int opening)
        {
            if (opening == corridor.Count)
                return;
            bends.Add(at - corridor[opening].Ahead);
            bends.Add(at + corridor[opening].Ahead);
        }

        static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-8f;

        // Above 0 when c lies to the left of the way from a to b.
        static float Turn(Vector3 a, Vector3 b, Vector3 c) => (b.Z - a.Z) * (c.X - a.X) - (b.X - a.X) * (c.Z - a.Z);
    }

    /// <summary>Leaves out every bend behind which one can walk straight on.</summary>
    private void Straighten(NavMesh mesh, int from, Vector3 start, int areas, List<Vector3> way)
    {
        var (place, point) = (from, start);
        for (var i = 0; i < bends.Count;)
        {
            var next = i;
            var reached = mesh.Walk(place, point, bends[i], areas, out _, out _);
            for (var j = i + 1; j < Math.Min(bends.Count, i + 6); j++)
            {
                var beyond = mesh.Walk(place, point, bends[j], areas, out var last, out var isThere);
                if (isThere && MathF.Abs(last.Y - bends[j].Y) < 1)
                    (next, reached) = (j, beyond);
            }
            way.Add(bends[next]);
            (place, point) = (reached, bends[next]);
            i = next + 1;
        }
    }

    private record struct Step(int Search, int From, int Opening, float Cost, Vector3 Point, bool IsDone);
}
