using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Triangles of one part that lie close together, so that they can be left out where nobody sees them.</summary>
/// <param name="First">Where its corners begin in the mesh's indices.</param>
/// <param name="Count">Three for each triangle.</param>
/// <param name="Bounds">In the mesh's own space.</param>
internal readonly record struct MeshTile(int First, int Count, Bounds Bounds)
{
    /// <summary>Metres of a tile's side at least; large meshes have about this many along theirs.</summary>
    private const float LeastSize = 4, MostInRow = 10;

    /// <summary>Parts of fewer triangles stay whole.</summary>
    private const int LeastTriangles = 300;

    /// <summary>Brings the triangles of a part into the order of its tiles.</summary>
    public static MeshTile[] Cut(MeshPart part, int[] indices, Vector3[] positions, in Bounds around)
    {
        var count = part.IndexCount / 3;
        if (count < LeastTriangles)
            return [new MeshTile(part.FirstIndex, part.IndexCount, around)];
        var source = indices.AsSpan(part.FirstIndex, part.IndexCount).ToArray();
        var size = Math.Max(LeastSize, Math.Max(around.Size.X, Math.Max(around.Size.Y, around.Size.Z)) / MostInRow);
        // The tile above, the triangle below: within a tile they keep their order.
        var order = new ulong[count];
        for (var i = 0; i < count; i++)
        {
            var at = ((positions[source[i * 3]] + positions[source[i * 3 + 1]] + positions[source[i * 3 + 2]]) / 3 - around.Min) / size;
            order[i] = ((ulong)at.X << 56) | ((ulong)at.Y << 48) | ((ulong)at.Z << 40) | (uint)i;
        }
        Array.Sort(order);
        var tiles = new List<MeshTile>();
        var (first, min, max) = (0, new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = 0; i < count; i++)
        {
            for (var corner = 0; corner < 3; corner++)
            {
                var index = source[(int)(uint)order[i] * 3 + corner];
                indices[part.FirstIndex + i * 3 + corner] = index;
                (min, max) = (Vector3.Min(min, positions[index]), Vector3.Max(max, positions[index]));
            }
            if (i + 1 < count && order[i] >> 40 == order[i + 1] >> 40)
                continue;
            tiles.Add(new MeshTile(part.FirstIndex + first * 3, (i + 1 - first) * 3, new Bounds(min, max)));
            (first, min, max) = (i + 1, new Vector3(float.MaxValue), new Vector3(float.MinValue));
        }
        return [.. tiles];
    }
}
