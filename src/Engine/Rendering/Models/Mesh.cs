using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Triangles, counter-clockwise seen from the front. They go to the graphics card when first drawn.</summary>
public sealed unsafe class Mesh
{
    /// <summary>Metres by which joints move a triangle against the one that it follows most.</summary>
    private const float Stretch = 0.1f;

    private static int lastNumber;

    private readonly Vertex[] vertices;
    private uint vertexArray, vertexBuffer, indexBuffer, boundIndices;
    private int generation;

    internal Mesh(string name, Vertex[] vertices, int[] indices, IReadOnlyList<MeshPart> parts, bool isSkinned = false)
    {
        (Name, this.vertices, Indices, Parts, IsSkinned) = (name, vertices, indices, parts, isSkinned);
        Positions = Array.ConvertAll(vertices, v => v.Position);
        Bounds = Bounds.Of(Positions);
        Number = ++lastNumber & 0xFFFF;
        MovesInWind = !isSkinned && Array.Exists(vertices, static v => v.Color >> 24 < 255);
    }

    ~Mesh() => Release();

    public string Name { get; }

    public IReadOnlyList<MeshPart> Parts { get; }

    /// <summary>In the mesh's own space; for bodies, walkable ground and particles.</summary>
    public Vector3[] Positions { get; }

    public int[] Indices { get; }

    /// <summary>In the mesh's own space.</summary>
    public Bounds Bounds { get; }

    public bool IsSkinned { get; }

    /// <summary>Parts of it do, where it is solid.</summary>
    internal bool MovesInWind { get; }

    /// <summary>Coarser copies for the distance, finest first, with the size of what they leave out in metres.</summary>
    internal (float Cell, Mesh Mesh)[] Levels { get; set; } = [];

    /// <summary>Of each part, in its order. None unless <see cref="CutIntoTiles"/> made them.</summary>
    internal MeshTile[][]? Tiles { get; private set; }

    /// <summary>For rays; made when the first one comes.</summary>
    internal MeshSurface Surface => field ??= new MeshSurface(Positions, Indices);

    /// <summary>For rays at a body: what is around each triangle, in the mesh's own space, and the joint that it follows most.</summary>
    internal (Vector3 Center, float Radius, int Joint)[] Balls => field ??= FindBalls();

    /// <summary>Sorts equal meshes together.</summary>
    internal int Number { get; }

    /// <summary>Byte size of an index on the graphics card.</summary>
    internal int IndexSize => vertices.Length <= 65536 ? 2 : 4;

    internal ReadOnlySpan<Vertex> Vertices => vertices;

    /// <summary>A mesh made by code. Colours may be left out; normals are worked out flat when left out.</summary>
    public static Mesh Create(string name, Vector3[] positions, int[] indices, Vector3[]? normals = null, Vector2[]? uvs = null, Vector4[]? colors = null)
    {
        if (normals is null)
        {
            // Flat faces share no corners.
            positions = Array.ConvertAll(indices, i => positions[i]);
            uvs = uvs is null ? null : Array.ConvertAll(indices, i => uvs[i]);
            colors = colors is null ? null : Array.ConvertAll(indices, i => colors[i]);
            indices = [.. Enumerable.Range(0, indices.Length)];
            normals = new Vector3[positions.Length];
            for (var i = 0; i + 2 < positions.Length; i += 3)
            {
                var across = Vector3.Cross(positions[i + 1] - positions[i], positions[i + 2] - positions[i]);
                var normal = across == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(across);
                normals[i] = normals[i + 1] = normals[i + 2] = normal;
            }
        }
        var vertices = new Vertex[positions.Length];
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new Vertex
            {
                Position = positions[i],
                Normal = Vertex.Pack(normals[i]),
                Uv = uvs?[i] ?? default,
                Color = colors is null ? uint.MaxValue : Vertex.PackLight(colors[i]),
            };
        return new Mesh(name, vertices, indices, [new MeshPart("", 0, indices.Length)]);
    }

    /// <summary>Call it before the mesh is used, since its triangles change their order.</summary>
    internal void CutIntoTiles()
    {
        Tiles = [.. Parts.Select(part => MeshTile.Cut(part, Indices, Positions, Bounds))];
        foreach (var (_, coarser) in Levels)
            coarser.CutIntoTiles();
    }

    /// <summary>
    /// Brings the corners into the order in which the triangles need them: software that stands in for a graphics card remembers few corners, and by
    /// their numbers. Call it before the mesh is used.
    /// </summary>
    internal void SortCorners()
    {
        var source = vertices.AsSpan().ToArray();
        var places = new int[source.Length];
        var count = 0;
        foreach (ref var index in Indices.AsSpan())
        {
            // Zero stands for none, so places count from one.
            if (places[index] == 0)
            {
                vertices[count] = source[index];
                places[index] = ++count;
            }
            index = places[index] - 1;
        }
        for (var i = 0; i < source.Length; i++)
            if (places[i] == 0)
                vertices[count++] = source[i];
        for (var i = 0; i < vertices.Length; i++)
            Positions[i] = vertices[i].Position;
        foreach (var (_, coarser) in Levels)
            coarser.SortCorners();
    }

    /// <param name="indices">A buffer with other triangles of the same corners; 0 for its own.</param>
    internal void Bind(uint indices = 0)
    {
        if (vertexArray == 0 || generation != Gl.Generation)
            Upload();
        else
            Gl.BindVertexArray(vertexArray);
        if (indices == 0)
            indices = indexBuffer;
        if (boundIndices == indices)
            return;
        boundIndices = indices;
        Gl.BindBuffer(Gl.ElementArrayBuffer, indices);
    }

    private (Vector3, float, int)[] FindBalls()
    {
        var balls = new (Vector3, float, int)[Indices.Length / 3];
        for (var i = 0; i < balls.Length; i++)
        {
            ref readonly var a = ref vertices[Indices[i * 3]];
            ref readonly var b = ref vertices[Indices[i * 3 + 1]];
            ref readonly var c = ref vertices[Indices[i * 3 + 2]];
            var center = (a.Position + b.Position + c.Position) / 3;
            var square = Math.Max(Vector3.DistanceSquared(center, a.Position), Math.Max(Vector3.DistanceSquared(center, b.Position), Vector3.DistanceSquared(center, c.Position)));
            // What hangs on one joint alone keeps its shape.
            var isStiff = (a.Weights & b.Weights & c.Weights) == 255 && a.Joints == b.Joints && a.Joints == c.Joints;
            balls[i] = (center, MathF.Sqrt(square) + (isStiff ? 0 : Stretch), a.MainJoint);
        }
        return balls;
    }

    internal void Release()
    {
        GraphicsTrash.Add(GraphicsTrash.Kind.VertexArray, vertexArray, generation);
        GraphicsTrash.Add(GraphicsTrash.Kind.Buffer, vertexBuffer, generation);
        GraphicsTrash.Add(GraphicsTrash.Kind.Buffer, indexBuffer, generation);
        vertexArray = vertexBuffer = indexBuffer = 0;
        foreach (var (_, coarser) in Levels)
            coarser.Release();
    }

    /// <summary>Tells the bound vertex array where in the bound buffer the fields of a <see cref="Vertex"/> lie.</summary>
    internal static void DescribeVertex()
    {
        for (uint i = 0; i < 6; i++)
            Gl.EnableVertexAttribArray(i);
        Gl.VertexAttribPointer(0, 3, Gl.Float, 0, Vertex.Size, (void*)0);
        Gl.VertexAttribPointer(1, 4, Gl.Int2101010Rev, 1, Vertex.Size, (void*)12);
        Gl.VertexAttribPointer(2, 2, Gl.Float, 0, Vertex.Size, (void*)16);
        Gl.VertexAttribPointer(3, 4, Gl.UnsignedByte, 1, Vertex.Size, (void*)24);
        Gl.VertexAttribIPointer(4, 4, Gl.UnsignedByte, Vertex.Size, (void*)28);
        Gl.VertexAttribPointer(5, 4, Gl.UnsignedByte, 1, Vertex.Size, (void*)32);
    }

    private void Upload()
    {
        generation = Gl.Generation;
        vertexArray = Gl.MakeVertexArray();
        vertexBuffer = Gl.MakeBuffer(Gl.ArrayBuffer);
        fixed (Vertex* start = vertices)
            Gl.BufferData(Gl.ArrayBuffer, vertices.Length * Vertex.Size, start, Gl.StaticDraw);
        DescribeVertex();
        indexBuffer = boundIndices = Gl.MakeBuffer(Gl.ElementArrayBuffer);
        if (IndexSize == 2)
        {
            fixed (ushort* start = Array.ConvertAll(Indices, i => (ushort)i))
                Gl.BufferData(Gl.ElementArrayBuffer, Indices.Length * 2, start, Gl.StaticDraw);
        }
        else
        {
            fixed (int* start = Indices)
                Gl.BufferData(Gl.ElementArrayBuffer, Indices.Length * 4, start, Gl.StaticDraw);
        }
    }
}
