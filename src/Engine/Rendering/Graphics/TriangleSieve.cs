using System.Numerics;
using System.Runtime.Intrinsics;

namespace Sixfold.Engine;

/// <summary>
/// Leaves out triangles that no pixel shows, as they are turned away, outside the picture, or between the middles of pixels. Software that stands in for
/// a graphics card prepares all of them on one thread, most for nothing. Here every processor looks for them first, and the picture stays the same.
/// </summary>
internal sealed unsafe class TriangleSieve(PoseStream poses)
{
    /// <summary>Pixels that rounding may move a corner.</summary>
    private const float Rounding = 0.05f;

    /// <summary>Corners that are worth waking a processor for.</summary>
    private const int Share = 15_000;

    private readonly Vector128<float>[][] placesOf = new Vector128<float>[Math.Min(8, Environment.ProcessorCount)][];
    private Job[] jobs = new Job[512];
    private int[] indices = new int[1 << 18];
    private int count, next, room;
    private uint buffer;
    private Matrix4x4 view;
    private Vector4 eye;
    private Vector128<float> scale, shift, limits;
    private Action<int>? work;

    /// <param name="values">What the shaders are told.</param>
    /// <param name="size">Pixels of the picture.</param>
    public void Begin(in FrameValues values, Vector2 size)
    {
        (view, eye) = (values.ViewProjection, values.Eye);
        // Each place is kept as what is lowest, and negative as what is highest, so that one comparison serves both.
        var half = size / 2;
        scale = Vector128.Create(half.X, half.Y, -half.X, -half.Y);
        shift = scale - Vector128.Create(0.5f, 0.5f, -0.5f, -0.5f) - Vector128.Create(Rounding);
        limits = Vector128.Create(size.X - 1, size.Y - 1, 0, 0);
    }

    public void Clear()
    {
        // What stays behind would hold the meshes of a scene that is gone.
        Array.Clear(jobs, 0, count);
        (count, room) = (0, 0);
    }

    public void Add(in DrawItem item)
    {
        if (count == jobs.Length)
            Array.Resize(ref jobs, count * 2);
        jobs[count++] = new Job
        {
            Mesh = item.Mesh,
            From = item.First,
            To = item.First + item.Count,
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

    /// <summary>Sieves all that was added.</summary>
    public void Run()
    {
        if (indices.Length < room)
            indices = new int[room * 2];
        next = -1;
        work ??= Work;
        var workers = Math.Min(placesOf.Length, 1 + room / Share);
        if (workers == 1)
            work(0);
        else
            Parallel.For(0, workers, work);
        var end = 0;
        for (var i = 0; i < count; i++)
        {
            ref var job = ref jobs[i];
            if (job.First > end)
                indices.AsSpan(job.First, job.Count).CopyTo(indices.AsSpan(end));
            job.First = end;
            end += job.Count;
        }
        if (buffer == 0)
            buffer = Gl.MakeBuffer(Gl.ArrayBuffer);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        fixed (int* start = indices)
            Gl.BufferData(Gl.ArrayBuffer, end * sizeof(int), start, Gl.StreamDraw);
    }

    /// <summary>What is left of the one that was added as this number.</summary>
    public int CountOf(int number) => jobs[number].Count;

    public void Draw(int number)
    {
        ref var job = ref jobs[number];
        job.Mesh!.Bind(buffer);
        Gl.DrawElements(Gl.Triangles, job.Count, Gl.UnsignedInt, (void*)(job.First * sizeof(int)));
    }

    private void Work(int worker)
    {
        ref var places = ref placesOf[worker];
        places ??= new Vector128<float>[4096];
        for (int i; (i = Interlocked.Increment(ref next)) < count;)
            if (jobs[i].Mesh is not null && jobs[i].To > jobs[i].From)
                Sieve(ref jobs[i], ref places);
    }

    private void Sieve(ref Job job, ref Vector128<float>[] places)
    {
        var triangles = job.Mesh!.Indices.AsSpan(job.From, job.To - job.From);
        var (low, high) = (int.MaxValue, 0);
        foreach (var corner in triangles)
            (low, high) = (Math.Min(low, corner), Math.Max(high, corner));
        if (places.Length <= high - low)
            places = new Vector128<float>[(high - low) * 2];
        Place(job, job.Mesh.Vertices[low..(high + 1)], places);

        var left = 0;
        var side = Vector128.Create((float)job.Side);
        fixed (int* source = triangles, into = &indices[job.First])
        fixed (Vector128<float>* all = places)
        {
            var corners = all - low;
            for (var i = 0; i < triangles.Length; i += 3)
            {
                var (a, b, c) = (corners[source[i]], corners[source[i + 1]], corners[source[i + 2]]);
                var edges = Vector128.MinNative(a, Vector128.MinNative(b, c));
                var opposite = Vector128.Shuffle(edges, Vector128.Create(2, 3, 0, 1));
                var isBetween = Vector128.GreaterThan(Vector128.Ceiling(edges) + opposite, Vector128<float>.Zero);
                var isOutside = Vector128.GreaterThan(edges, limits);
                var size = edges + opposite;
                size += Vector128.Shuffle(size, Vector128.Create(1, 0, 3, 2));
                var turn = (b - a) * Vector128.Shuffle(c - a, Vector128.Create(1, 0, 3, 2));
                turn = Vector128.Shuffle(turn, Vector128.Create(0, 0, 0, 0)) - Vector128.Shuffle(turn, Vector128.Create(1, 1, 1, 1));
                var isTurnedAway = Vector128.LessThan(turn * side, size * Rounding);
                (into[left], into[left + 1], into[left + 2]) = (source[i], source[i + 1], source[i + 2]);
                // Whatever has a corner that isn't known passes all these comparisons.
                left += (isBetween | isOutside | isTurnedAway).ExtractMostSignificantBits() != 0 ? 0 : 3;
            }
        }
        job.Count = left;
    }

    /// <summary>Where the corners lie in the picture, as the shader works it out; not known for those beside or behind the eye.</summary>
    private void Place(in Job job, ReadOnlySpan<Vertex> corners, Vector128<float>[] places)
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
                var depth = Vector128.Shuffle(clip, Vector128.Create(3, 3, 3, 3));
                places[i] = clip[3] < 0.01f ? Vector128.Create(float.NegativeInfinity) : Vector128.Shuffle(clip, Vector128.Create(0, 1, 0, 1)) / depth * scale + shift;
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
        public int From, To;

        /// <summary>What is left, in the sieve's indices.</summary>
        public int First, Count;
        public int Pose, Side;
        public bool Sways;
    }
}
