using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Finds where a ray meets a mesh. Triangles that lie close together share a box, and so do such boxes, which spares most of them.</summary>
internal sealed class MeshSurface
{
    private const int ThingsInBox = 8;

    /// <summary>The mesh is this many cells wide when neighbours are sought.</summary>
    private const int Cells = 64;

    private readonly Vector3[] corners;
    private readonly int[] indices;

    /// <summary>First the boxes around triangles, then those around boxes, until there is one.</summary>
    private readonly List<Bounds[]> levels = [];

    public MeshSurface(Vector3[] corners, int[] indices)
    {
        (this.corners, this.indices) = (corners, SortByPlace(corners, indices));
        for (var things = indices.Length / 3; things > 1 || levels.Count == 0; things = levels[^1].Length)
        {
            var boxes = new Bounds[(things + ThingsInBox - 1) / ThingsInBox];
            for (var i = 0; i < boxes.Length; i++)
                boxes[i] = levels.Count == 0 ? AroundTriangles(i) : AroundBoxes(levels[^1], i);
            levels.Add(boxes);
        }
    }

    /// <param name="from">In the mesh's own space, as all else.</param>
    /// <param name="way">Of any length.</param>
    /// <param name="reach">How far to look, as a multiple of the way, and then how far the first triangle is.</param>
    /// <param name="triangle">Its corners.</param>
    /// <param name="hasBacks">Triangles are met from behind, too.</param>
    public bool TryMeet(Vector3 from, Vector3 way, ref float reach, out (Vector3 A, Vector3 B, Vector3 C) triangle, bool hasBacks = true)
    {
        triangle = default;
        return indices.Length > 0 && Search(levels.Count - 1, 0, from, way, Vector3.One / way, hasBacks, ref reach, ref triangle);
    }

    /// <summary>Whether a ray meets a triangle within its reach.</summary>
    internal static bool Meets(Vector3 from, Vector3 way, Vector3 corner, Vector3 side, Vector3 otherSide, ref float reach, bool hasBack = true)
    {
        var across = Vector3.Cross(way, otherSide);
        var area = Vector3.Dot(side, across);
        if (area == 0 || (area < 0 && !hasBack))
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

    /// <summary>Along a line that fills space: what is near on it is near in the mesh.</summary>
    private static int[] SortByPlace(Vector3[] corners, int[] indices)
    {
        var around = Bounds.Of(corners);
        var cell = Vector3.Max(around.Size, new Vector3(1e-5f)) * 3 / (Cells - 1);
        var places = new int[indices.Length / 3];
        var order = new int[places.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var at = (corners[indices[i * 3]] + corners[indices[i * 3 + 1]] + corners[indices[i * 3 + 2]] - around.Min * 3) / cell;
            for (var bit = 1; bit < Cells; bit <<= 1)
                places[i] |= (((int)at.X & bit) | (((int)at.Y & bit) << 1) | (((int)at.Z & bit) << 2)) * bit * bit;
            order[i] = i;
        }
        Array.Sort(places, order);
        var sorted = new int[order.Length * 3];
        for (var i = 0; i < order.Length; i++)
            indices.AsSpan(order[i] * 3, 3).CopyTo(sorted.AsSpan(i * 3));
        return sorted;
    }

    private static Bounds AroundBoxes(Bounds[] boxes, int group)
    {
        var all = boxes[group * ThingsInBox];
        foreach (var box in boxes.AsSpan(group * ThingsInBox, Math.Min(ThingsInBox, boxes.Length - group * ThingsInBox)))
            all = all.With(box);
        return all;
    }

    private Bounds AroundTriangles(int group)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var index in IndicesOf(group))
            (min, max) = (Vector3.Min(min, corners[index]), Vector3.Max(max, corners[index]));
        return new Bounds(min, max);
    }

    /// <param name="share">One divided by the way.</param>
    private bool Search(int level, int group, Vector3 from, Vector3 way, Vector3 share, bool hasBacks, ref float reach, ref (Vector3 A, Vector3 B, Vector3 C) triangle)
    {
        ref var box = ref levels[level][group];
        var (one, other) = ((box.Min - from) * share, (box.Max - from) * share);
        var (enter, leave) = (Vector3.Min(one, other), Vector3.Max(one, other));
        if (Math.Max(Math.Max(enter.X, enter.Y), Math.Max(enter.Z, 0)) > Math.Min(Math.Min(leave.X, leave.Y), Math.Min(leave.Z, reach)))
            return false;
        var isMet = false;
        if (level > 0)
        {
            for (var i = group * ThingsInBox; i < Math.Min((group + 1) * ThingsInBox, levels[level - 1].Length); i++)
                isMet |= Search(level - 1, i, from, way, share, hasBacks, ref reach, ref triangle);
            return isMet;
        }
        var inside = IndicesOf(group);
        for (var i = 0; i < inside.Length; i += 3)
        {
            var (a, b, c) = (corners[inside[i]], corners[inside[i + 1]], corners[inside[i + 2]]);
            if (!Meets(from, way, a, b - a, c - a, ref reach, hasBacks))
                continue;
            triangle = (a, b, c);
            isMet = true;
        }
        return isMet;
    }

    private ReadOnlySpan<int> IndicesOf(int group) =>
        indices.AsSpan(group * ThingsInBox * 3, Math.Min(ThingsInBox * 3, indices.Length - group * ThingsInBox * 3));
}
