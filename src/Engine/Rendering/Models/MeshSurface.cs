using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Finds where a ray meets a mesh. Triangles that follow each other lie close together, so boxes around a few each spare most of them.</summary>
internal sealed class MeshSurface
{
    private const int TrianglesInBox = 32;

    private readonly Vector3[] corners;
    private readonly int[] indices;
    private readonly Bounds[] boxes;

    public MeshSurface(Vector3[] corners, int[] indices)
    {
        (this.corners, this.indices) = (corners, indices);
        boxes = new Bounds[(indices.Length / 3 + TrianglesInBox - 1) / TrianglesInBox];
        for (var i = 0; i < boxes.Length; i++)
        {
            var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            foreach (var index in IndicesOf(i))
                (min, max) = (Vector3.Min(min, corners[index]), Vector3.Max(max, corners[index]));
            boxes[i] = new Bounds(min, max);
        }
    }

    /// <param name="from">In the mesh's own space, as all else.</param>
    /// <param name="way">Of any length.</param>
    /// <param name="reach">How often that way is gone at most, and then how often to the first triangle, from whichever side.</param>
    /// <param name="triangle">Its corners.</param>
    public bool TryMeet(Vector3 from, Vector3 way, ref float reach, out (Vector3 A, Vector3 B, Vector3 C) triangle)
    {
        triangle = default;
        var isMet = false;
        var share = Vector3.One / way;
        for (var i = 0; i < boxes.Length; i++)
        {
            var (one, other) = ((boxes[i].Min - from) * share, (boxes[i].Max - from) * share);
            var (enter, leave) = (Vector3.Min(one, other), Vector3.Max(one, other));
            if (Math.Max(Math.Max(enter.X, enter.Y), Math.Max(enter.Z, 0)) > Math.Min(Math.Min(leave.X, leave.Y), Math.Min(leave.Z, reach)))
                continue;
            var box = IndicesOf(i);
            for (var at = 0; at + 2 < box.Length; at += 3)
            {
                var (a, b, c) = (corners[box[at]], corners[box[at + 1]], corners[box[at + 2]]);
                if (!Meets(from, way, a, b - a, c - a, ref reach))
                    continue;
                triangle = (a, b, c);
                isMet = true;
            }
        }
        return isMet;
    }

    private static bool Meets(Vector3 from, Vector3 way, Vector3 corner, Vector3 side, Vector3 otherSide, ref float reach)
    {
        var across = Vector3.Cross(way, otherSide);
        var area = Vector3.Dot(side, across);
        if (area == 0)
            return false;
        var start = (from - corner) / area;
        var u = Vector3.Dot(start, across);
        var lift = Vector3.Cross(start, side);
        var v = Vector3.Dot(way, lift);
        var distance = Vector3.Dot(otherSide, lift);
        if (!(u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 && distance < reach))
            return false;
        reach = distance;
        return true;
    }

    private ReadOnlySpan<int> IndicesOf(int box) =>
        indices.AsSpan(box * TrianglesInBox * 3, Math.Min(TrianglesInBox * 3, indices.Length - box * TrianglesInBox * 3));
}
