using System.Numerics;

namespace Sixfold.Engine;

/// <summary>The triangles of a .glb file, without anything to see.</summary>
[ReadBy(typeof(CollisionMeshReader))]
public sealed class CollisionMesh(Vector3[] vertices, int[] indices) : Asset
{
    public IReadOnlyList<Vector3> Vertices => vertices;

    /// <summary>Three for each triangle, counter-clockwise seen from outside.</summary>
    public IReadOnlyList<int> Indices => indices;

    internal ReadOnlySpan<Vector3> VertexSpan => vertices;

    internal ReadOnlySpan<int> IndexSpan => indices;
}
