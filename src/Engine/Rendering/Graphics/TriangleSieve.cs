using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Sixfold.Engine;

/// <summary>
/// Leaves out triangles that no pixel shows: those turned away, outside the picture, between the middles of pixels, or behind others. Software that
/// stands in for a graphics card prepares all it is given on one thread. Here the other processors look ahead of it, and the picture stays the same.
/// </summary>
internal sealed unsafe class TriangleSieve(PoseStream poses) : IThreadPoolWorkItem
{
    /// <summary>Pixels that rounding may move a corner.</summary>
    private const float Rounding = 0.05f;

    /// <summary>Corners that are worth waking a processor for.</summary>
    private const int Share = 10_000;

    /// <summary>Of a job, after 0: somebody is at it, then it's there.</summary>
    private const int Taken = 1, Done = 2;

    private static readonly int MostHelpers = Math.Min(7, Environment.ProcessorCount - 1);

    private Job[] jobs = new Job[512];

    /// <summary>Each thing has as much room here as it has corners, and for each triangle in <see cref="covered"/>.</summary>
    private int[] indices = [];
    private Covered[] covered = [];
    private int count, room;
    private uint buffer;
    private int bufferSize;
    private Matrix4x4 view;
    private Vector4 eye;
    private Vector128<float> scale, shift, limits;
    private Outlook? outlook;

    /// <summary>Helpers take jobs only between <see cref="Start"/> and <see cref="Clear"/>. They count themselves in and out.</summary>
    private int isOpen, next, helping;

    /// <param name="values">What the shaders are told.</param>
    /// <param name="size">Pixels of the picture.</param>
    /// <param name="outlook">Tells what stands behind others, if given.</param>
    public void Begin(in FrameValues values, Vector2 size, Outlook? outlook)
    {
        (view, eye, this.outlook) = (values.ViewProjection, values.Eye, outlook);
        // Each place is kept as what is lowest, and negative as what is highest, so that one comparison serves both.
        var half = size / 2;
        scale = Vector128.Create(half.X, half.Y, -half.X, -half.Y);
        shift = scale - Vector128.Create(0.5f, 0.5f, -0.5f, -0.5f) - Vector128.Create(Rounding);
        limits = Vector128.Create(size.X - 1, size.Y - 1, 0, 0);
    }

    public void Add(in DrawItem item)
    {
        if (count == jobs.Length)
            Array.Resize(ref jobs, count * 2);
        jobs[count++] = new Job
        {
            Mesh = item.Mesh,
            Source = item.First,
            Length = item.Mesh is null ? 0 : item.Count,
            First = room,
            Rows = item.Rows,
            Pose = item.Pose,
            Sways = item.Features.HasFlag(ShaderFeatures.Wind),
            // What is seen from both sides is never turned away.
            Side = item.Material.IsDoubleSided ? 0 : item.Rows.IsMirrored ? -1 : 1,
        };
        if (item.Mesh is not null)
            room += item.Count;
    }

    /// <summary>Begins with all that was added. Each is there when asked for, as whoever needs it next may have to work it out himself.</summary>
    public void Start()
    {
        if (indices.Length < room)
            (indices, covered) = (new int[room * 3 / 2], new Covered[room / 2]);
        next = -1;
        Volatile.Write(ref isOpen, 1);
        for (var i = Math.Min(MostHelpers, room / Share); i > 0; i--)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    /// <summary>Corners that are left of the one that was added as this number.</summary>
    public int CountOf(int number)
    {
        ref var job = ref jobs[number];
        if (!TryDo(ref job))
            for (var wait = default(SpinWait); Volatile.Read(ref job.State) != Done;)
                wait.SpinOnce(-1);
        return job.Count;
    }

    /// <summary>Corners of what stood behind others in the last picture and doesn't in this one. They take the place of those that were drawn.</summary>
    public int Uncover(int number)
    {
        ref var job = ref jobs[number];
        job.Count = 0;
        foreach (ref readonly var triangle in covered.AsSpan(job.First / 3, job.Covered))
        {
            if (outlook!.Hides(triangle.Edges, triangle.Depth))
                continue;
            var to = indices.AsSpan(job.First + job.Count, 3);
            (to[0], to[1], to[2]) = (triangle.A, triangle.B, triangle.C);
            job.Count += 3;
        }
        return job.Count;
    }

    public void Draw(int number)
    {
        ref var job = ref jobs[number];
        if (buffer == 0)
            buffer = Gl.MakeBuffer(Gl.ArrayBuffer);
        job.Mesh!.Bind(buffer);
        if (bufferSize < indices.Length)
        {
            bufferSize = indices.Length;
            Gl.BufferData(Gl.ElementArrayBuffer, bufferSize * sizeof(int), null, Gl.StreamDraw);
        }
        fixed (int* start = &indices[job.First])
            Gl.BufferSubData(Gl.ElementArrayBuffer, job.First * sizeof(int), job.Count * sizeof(int), start);
        Gl.DrawElements(Gl.Triangles, job.Count, Gl.UnsignedInt, (void*)(job.First * sizeof(int)));
    }

    /// <summary>Forgets all that was added.</summary>
    public void Clear()
    {
        // A helper that comes too late sees that there is nothing to do, or helps with what was added next.
        Interlocked.Exchange(ref isOpen, 0);
        for (var wait = default(SpinWait); Volatile.Read(ref helping) > 0;)
            wait.SpinOnce(-1);
        // What stays behind would hold the meshes of a scene that is gone.
        Array.Clear(jobs, 0, count);
        (count, room) = (0, 0);
    }

    void IThreadPoolWorkItem.Execute()
    {
        Interlocked.Increment(ref helping);
        if (Volatile.Read(ref isOpen) != 0)
            for (int i; (i = Interlocked.Increment(ref next)) < count;)
                TryDo(ref jobs[i]);
        Interlocked.Decrement(ref helping);
    }

    /// <summary>False if somebody else is at it or has done it.</summary>
    private bool TryDo(ref Job job)
    {
        if (Interlocked.CompareExchange(ref job.State, Taken, 0) != 0)
            return false;
        if (job.Length > 0)
            Sieve(ref job);
        Volatile.Write(ref job.State, Done);
        return true;
    }

    private void Sieve(ref Job job)
    {
        var triangles = job.Mesh!.Indices.AsSpan(job.Source, job.Length);
        var (low, high) = (int.MaxValue, 0);
        foreach (var corner in triangles)
            (low, high) = (Math.Min(low, corner), Math.Max(high, corner));
        var corners = job.Mesh.Vertices[low..(high + 1)];
        // Borrowed arrays would become garbage: a pool gives them up with a collection, and makes them anew for each thread.
        var places = (Vector128<float>*)NativeMemory.Alloc((nuint)corners.Length, (nuint)(sizeof(Vector128<float>) + sizeof(float)));
        var depths = (float*)(places + corners.Length);
        Place(job, corners, places, depths);

        var (left, hidden) = (0, 0);
        var side = Vector128.Create((float)job.Side);
        fixed (int* source = triangles, into = &indices[job.First])
        fixed (Covered* later = &covered[job.First / 3])
        {
            var placeOf = places - low;
            var depthOf = depths - low;
            for (var i = 0; i < triangles.Length; i += 3)
            {
                var (a, b, c) = (placeOf[source[i]], placeOf[source[i + 1]], placeOf[source[i + 2]]);
                var edges = Vector128.MinNative(a, Vector128.MinNative(b, c));
                var opposite = Vector128.Shuffle(edges, Vector128.Create(2, 3, 0, 1));
                var isBetween = Vector128.GreaterThan(Vector128.Ceiling(edges) + opposite, Vector128<float>.Zero);
                var isOutside = Vector128.GreaterThan(edges, limits);
                var size = edges + opposite;
                size += Vector128.Shuffle(size, Vector128.Create(1, 0, 3, 2));
                var turn = (b - a) * Vector128.Shuffle(c - a, Vector128.Create(1, 0, 3, 2));
                turn = Vector128.Shuffle(turn, Vector128.Create(0, 0, 0, 0)) - Vector128.Shuffle(turn, Vector128.Create(1, 1, 1, 1));
                var isTurnedAway = Vector128.LessThan(turn * side, size * Rounding);
                // Whatever has a corner that isn't known passes all these comparisons.
                if ((isBetween | isOutside | isTurnedAway).ExtractMostSignificantBits() != 0)
                    continue;
                var depth = Math.Min(depthOf[source[i]], Math.Min(depthOf[source[i + 1]], depthOf[source[i + 2]]));
                if (outlook is not null && outlook.Hides(edges, depth))
                {
                    later[hidden++] = new Covered { Edges = edges, Depth = depth, A = source[i], B = source[i + 1], C = source[i + 2] };
                    continue;
                }
                (into[left], into[left + 1], into[left + 2]) = (source[i], source[i + 1], source[i + 2]);
                left += 3;
            }
        }
        (job.Count, job.Covered) = (left, hidden);
        NativeMemory.Free(places);
    }

    /// <summary>Where the corners lie in the picture, as the shader works it out; not known for those beside or behind the eye.</summary>
    private void Place(in Job job, ReadOnlySpan<Vertex> corners, Vector128<float>* places, float* depths)
    {
        var (x, y, z) = (job.Rows.X, job.Rows.Y, job.Rows.Z);
        var place = new Matrix4x4(x.X, y.X, z.X, 0, x.Y, y.Y, z.Y, 0, x.Z, y.Z, z.Z, 0, x.W - eye.X, y.W - eye.Y, z.W - eye.Z, 1) * view;
        var (clipX, clipY, clipZ, clipW) = (place.X.AsVector128(), place.Y.AsVector128(), place.Z.AsVector128(), place.W.AsVector128());
        fixed (Vector4* bones = job.Pose >= 0 ? poses.At(job.Pose) : default)
            for (var i = 0; i < corners.Length; i++)
            {
                ref readonly var corner = ref corners[i];
                var at = bones == null ? corner.Position : Bend(corner, bones);
                var clip = clipX * at.X + clipY * at.Y + clipZ * at.Z + clipW;
                if (job.Sways && corner.Color >> 24 < 255)
                    clip += Sway(corner, job.Rows);
                if (clip[3] < 0.01f)
                {
                    (places[i], depths[i]) = (Vector128.Create(float.NegativeInfinity), -1);
                    continue;
                }
                var flat = clip / Vector128.Shuffle(clip, Vector128.Create(3, 3, 3, 3));
                (places[i], depths[i]) = (Vector128.Shuffle(flat, Vector128.Create(0, 1, 0, 1)) * scale + shift, flat[2] * 0.5f + 0.5f);
            }
    }

    private static Vector3 Bend(in Vertex corner, Vector4* bones)
    {
        var (joints, weights) = (corner.Joints, corner.Weights);
        var at = new Vector4(corner.Position, 1);
        var bone = bones + (joints & 255) * 3;
        if (weights == 255)
            return new Vector3(Vector4.Dot(bone[0], at), Vector4.Dot(bone[1], at), Vector4.Dot(bone[2], at));
        var (x, y, z) = (Vector4.Zero, Vector4.Zero, Vector4.Zero);
        for (; weights > 0; joints >>= 8, weights >>= 8)
        {
            bone = bones + (joints & 255) * 3;
            var weight = (weights & 255) / 255f;
            x += bone[0] * weight;
            y += bone[1] * weight;
            z += bone[2] * weight;
        }
        return new Vector3(Vector4.Dot(x, at), Vector4.Dot(y, at), Vector4.Dot(z, at));
    }

    /// <summary>What the wind adds in the picture.</summary>
    private Vector128<float> Sway(in Vertex corner, in ObjectRows rows)
    {
        var at = new Vector4(corner.Position, 1);
        var (x, y, z) = (Vector4.Dot(rows.X, at), Vector4.Dot(rows.Y, at), Vector4.Dot(rows.Z, at));
        var gust = eye.W * 1.3f + x * 0.31f + z * 0.23f;
        var flutter = eye.W * 3.7f + x * 1.9f + y * 1.3f + z * 2.3f;
        var waves = Sin(Vector128.Create(gust, flutter, gust * 0.8f + 1, flutter + MathF.PI / 2)) * Vector128.Create(1, 0.22f, 0.6f, 0.22f);
        waves *= (255 - (corner.Color >> 24)) * (0.25f / 255);
        return view.X.AsVector128() * (waves[0] + waves[1]) + view.Z.AsVector128() * (waves[2] + waves[3]);
    }

    /// <summary>To five digits, in a fifth of the time that the exact one takes.</summary>
    private static Vector128<float> Sin(Vector128<float> angle)
    {
        var turns = angle * (0.5f / MathF.PI);
        turns -= Vector128.Round(turns);
        var rest = Vector128.Min(Vector128.Abs(turns), Vector128.Create(0.5f) - Vector128.Abs(turns));
        var square = rest * rest;
        var wave = rest * (Vector128.Create(6.2831853f) + square * (Vector128.Create(-41.341702f) + square * (Vector128.Create(81.605249f)
            + square * (Vector128.Create(-76.705860f) + square * 42.058696f))));
        return Vector128.CopySign(wave, turns);
    }

    private struct Job
    {
        public Mesh? Mesh;
        public ObjectRows Rows;

        /// <summary>In the mesh's indices.</summary>
        public int Source, Length;

        /// <summary>What is left, in the sieve's indices.</summary>
        public int First, Count;

        /// <summary>Triangles behind others.</summary>
        public int Covered;
        public int Pose, Side, State;
        public bool Sways;
    }

    /// <summary>A triangle, and where it lies in the picture.</summary>
    private struct Covered
    {
        public Vector128<float> Edges;
        public float Depth;
        public int A, B, C;
    }
}
