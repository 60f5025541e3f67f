using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Quads made anew every frame: particles, trails, pictures and texts in the world.</summary>
internal sealed unsafe class QuadStream
{
    /// <summary>Quads that one call can draw; longer runs are cut.</summary>
    public const int MostInOneCall = 16384;

    private Vertex[] vertices = new Vertex[4096];
    private uint vertexArray, vertexBuffer;

    /// <summary>Quads so far.</summary>
    public int Count { get; private set; }

    public void Clear() => Count = 0;

    /// <summary>Corners in order around the quad: lower left, lower right, upper right, upper left.</summary>
    public void Add(in Vector3 a, in Vector3 b, in Vector3 c, in Vector3 d, in Vector3 normal, Vector2 uvMin, Vector2 uvMax, uint firstColor, uint secondColor)
    {
        var at = Count++ * 4;
        if (at + 4 > vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        var packed = Vertex.Pack(normal);
        vertices[at] = new Vertex { Position = a, Normal = packed, Uv = new Vector2(uvMin.X, uvMax.Y), Color = firstColor };
        vertices[at + 1] = new Vertex { Position = b, Normal = packed, Uv = uvMax, Color = firstColor };
        vertices[at + 2] = new Vertex { Position = c, Normal = packed, Uv = new Vector2(uvMax.X, uvMin.Y), Color = secondColor };
        vertices[at + 3] = new Vertex { Position = d, Normal = packed, Uv = uvMin, Color = secondColor };
    }

    public void Upload()
    {
        if (Count == 0)
            return;
        if (vertexArray == 0)
            Make();
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        fixed (Vertex* start = vertices)
            Gl.BufferData(Gl.ArrayBuffer, Count * 4 * Vertex.Size, start, Gl.StreamDraw);
    }

    public void Draw(int first, int count)
    {
        Gl.BindVertexArray(vertexArray);
        for (var at = 0; at < count; at += MostInOneCall)
            Gl.DrawElementsBaseVertex(Gl.Triangles, Math.Min(MostInOneCall, count - at) * 6, Gl.UnsignedShort, null, (first + at) * 4);
    }

    private void Make()
    {
        vertexArray = Gl.MakeVertexArray();
        vertexBuffer = Gl.MakeBuffer(Gl.ArrayBuffer);
        Mesh.DescribeVertex();
        Gl.MakeBuffer(Gl.ElementArrayBuffer);
        var indices = new ushort[MostInOneCall * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        fixed (ushort* start = indices)
            Gl.BufferData(Gl.ElementArrayBuffer, indices.Length * 2, start, Gl.StaticDraw);
    }
}
