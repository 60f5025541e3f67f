using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Makes coarser copies of a mesh for the distance: what lies in one small cell becomes one corner. Colours and hard edges
/// stay, and no cracks open, as all corners of a piece in a cell share their place and bones.
/// </summary>
internal static class MeshSimplifier
{
    /// <summary>Sizes of the cells in metres, finest first.</summary>
    private static readonly float[] Cells = [0.03f, 0.07f, 0.16f, 0.35f];

    /// <summary>Meshes of fewer triangles are left as they are.</summary>
    private const int LeastTriangles = 150;

    /// <summary>Coarser ones with the size of their cells; only those that save a good part.</summary>
    public static (float Cell, Mesh Mesh)[] Levels(Mesh mesh)
    {
        var levels = new List<(float, Mesh)>();
        var count = mesh.Indices.Length;
        if (count < LeastTriangles * 3)
            return [];
        var pieces = FindPieces(mesh);
        foreach (var cell in Cells)
        {
            if (count < LeastTriangles * 3)
                break;
            var coarser = Simplify(mesh, cell, pieces);
            if (coarser.Indices.Length > count * 0.75f)
                continue;
            count = coarser.Indices.Length;
            levels.Add((cell, coarser));
        }
        return [.. levels];
    }

    private static Mesh Simplify(Mesh mesh, float size, int[] pieces)
    {
        var source = mesh.Vertices;
        var cellOf = new int[source.Length];
        var cells = new Dictionary<(int, int, int, int), int>();
        var sums = new List<(Vector3 Sum, int Count)>();
        for (var i = 0; i < source.Length; i++)
        {
            var at = source[i].Position / size;
            var key = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y), (int)MathF.Floor(at.Z), pieces[i]);
            if (!cells.TryGetValue(key, out var cell))
            {
                cells.Add(key, cell = sums.Count);
                sums.Add(default);
            }
            cellOf[i] = cell;
            sums[cell] = (sums[cell].Sum + source[i].Position, sums[cell].Count + 1);
        }

        // Each cell stands for its middlemost corner: a mean would round off everything that is pointed.
        var middle = new int[sums.Count];
        var nearest = new float[sums.Count];
        Array.Fill(nearest, float.MaxValue);
        for (var i = 0; i < source.Length; i++)
        {
            var cell = cellOf[i];
            var distance = Vector3.DistanceSquared(source[i].Position, sums[cell].Sum / sums[cell].Count);
            if (distance < nearest[cell])
                (nearest[cell], middle[cell]) = (distance, i);
        }

        var vertices = new List<Vertex>();
        var made = new Dictionary<(int, int), int>();
        var indices = new List<int>();
        var parts = new List<MeshPart>();
        foreach (var part in mesh.Parts)
        {
            var first = indices.Count;
            for (var i = part.FirstIndex; i < part.FirstIndex + part.IndexCount; i += 3)
            {
                var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
                if (cellOf[a] == cellOf[b] || cellOf[b] == cellOf[c] || cellOf[a] == cellOf[c])
                    continue;
                indices.Add(Corner(a, source));
                indices.Add(Corner(b, source));
                indices.Add(Corner(c, source));
            }
            parts.Add(part with { FirstIndex = first, IndexCount = indices.Count - first });
        }
        return new Mesh(mesh.Name, [.. vertices], [.. indices], parts, mesh.IsSkinned);

        int Corner(int index, ReadOnlySpan<Vertex> from)
        {
            var vertex = from[index];
            var key = (cellOf[index], Kind(vertex));
            if (made.TryGetValue(key, out var known))
                return known;
            var place = from[middle[cellOf[index]]];
            (vertex.Position, vertex.Joints, vertex.Weights) = (place.Position, place.Joints, place.Weights);
            made.Add(key, vertices.Count);
            vertices.Add(vertex);
            return vertices.Count - 1;
        }
    }

    /// <summary>
    /// The same number for all corners of a piece that hangs together. Boards on a door, say, are pieces of their own: if they shared some corners
    /// with it, they would sink into it in between.
    /// </summary>
    private static int[] FindPieces(Mesh mesh)
    {
        var vertices = mesh.Vertices;
        var next = new int[vertices.Length];
        var places = new Dictionary<Vector3, int>();
        for (var i = 0; i < next.Length; i++)
        {
            places.TryAdd(vertices[i].Position, i);
            next[i] = places[vertices[i].Position];
        }
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            next[Last(mesh.Indices[i])] = Last(mesh.Indices[i + 1]);
            next[Last(mesh.Indices[i + 1])] = Last(mesh.Indices[i + 2]);
        }
        for (var i = 0; i < next.Length; i++)
            next[i] = Last(i);
        return next;

        int Last(int corner)
        {
            while (next[corner] != corner)
                corner = next[corner] = next[next[corner]];
            return corner;
        }
    }

    /// <summary>Corners that face about the same way in about the same colour become one.</summary>
    private static int Kind(in Vertex vertex)
    {
        var kind = 0;
        for (var axis = 0; axis < 3; axis++)
        {
            var value = (int)(vertex.Normal << (22 - axis * 10)) >> 22;
            kind = kind * 3 + (value > 220 ? 2 : value < -220 ? 0 : 1);
            kind = (kind << 3) | (int)((vertex.Color >> (axis * 8 + 5)) & 7);
        }
        return kind;
    }
}
