using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// What one camera, or the sun, sees: filled by the renderers, sorted, then drawn with as few changes and calls as can be.
/// Equal things become one call.
/// </summary>
internal sealed unsafe class DrawList(PoseStream poses, QuadStream quads)
{
    /// <summary>Fours of numbers that each object takes in the shader's block, and how many objects fit.</summary>
    private const int ObjectSize = 4, MostObjects = 64;

    /// <summary>Corners after which software that stands in for a graphics card begins to paint. Else its threads idle until all is prepared.</summary>
    private const int Portion = 15_000;

    /// <summary>In the keys: after all that is solid, and last of all.</summary>
    private const ulong Late = 1ul << 62, Clear = 1ul << 63;

    private readonly UniformStream objects = new(ObjectSize * MostObjects);
    private DrawItem[] items = new DrawItem[1024];
    private ulong[] keys = new ulong[1024];
    private int[] order = new int[1024];
    private (int First, int Length, int Offset)[] batches = new (int, int, int)[1024];
    private int count;
    private Frustum frustum;
    private Vector3 eye;

    public PoseStream Poses => poses;

    public QuadStream Quads => quads;

    public bool IsForShadows { get; private set; }

    /// <summary>Where the camera is and which way is right and up for it: for things that face it.</summary>
    public Vector3 Eye => eye;

    public Vector3 Right { get; private set; }

    public Vector3 Up { get; private set; }

    public int Count => count;

    /// <summary>Metres that may be missing from a thing one metre away, and from any thing however near.</summary>
    public (float AtOneMetre, float Anywhere) Tolerance { get; set; }

    /// <summary>What hides things from this camera; null where all are drawn.</summary>
    public Outlook? Outlook { get; set; }

    /// <summary>Picks the triangles that are drawn; null where all are.</summary>
    public TriangleSieve? Sieve { get; set; }

    /// <summary>Calls made since the frame began, for figures.</summary>
    public int Calls { get; set; }

    /// <summary>How often textures are halved.</summary>
    public int TextureHalvings { get; set; }

    public void Begin(in Frustum seen, in Matrix4x4 place, bool isForShadows)
    {
        (frustum, eye, IsForShadows, count) = (seen, place.Translation, isForShadows, 0);
        Right = new Vector3(place.M11, place.M12, place.M13);
        Up = new Vector3(place.M21, place.M22, place.M23);
        objects.Clear();
    }

    public bool Sees(in Bounds bounds) => frustum.Sees(bounds);

    /// <summary>How large a metre of a model is in the world, along the axis that is stretched most.</summary>
    public static float ScaleOf(in Matrix4x4 place) => MathF.Sqrt(Math.Max(
        new Vector3(place.M11, place.M12, place.M13).LengthSquared(),
        Math.Max(new Vector3(place.M21, place.M22, place.M23).LengthSquared(), new Vector3(place.M31, place.M32, place.M33).LengthSquared())));

    /// <summary>The coarsest form of a mesh that looks the same from here.</summary>
    public Mesh Fit(Mesh mesh, in Bounds bounds, float scale)
    {
        var levels = mesh.Levels;
        if (levels.Length == 0)
            return mesh;
        var nearest = Vector3.Clamp(eye, bounds.Min, bounds.Max);
        var allowed = Tolerance.Anywhere + Tolerance.AtOneMetre * Vector3.Distance(nearest, eye);
        for (var i = levels.Length - 1; i >= 0; i--)
            if (levels[i].Cell * scale <= allowed)
                return levels[i].Mesh;
        return mesh;
    }

    public void Add(Mesh mesh, int part, Material material, in ObjectRows rows, Renderer look, in Bounds bounds, int pose = -1)
    {
        var range = mesh.Parts[part];
        ref var item = ref Next(material, Vector3.Distance(bounds.Center, eye), mesh.Number, part, pose >= 0);
        (item.Mesh, item.First, item.Count) = (mesh, range.FirstIndex, range.IndexCount);
        (item.Rows, item.Rim, item.Finish, item.Pose) = (rows, look.PackedRim, look.finish, pose);
        if (mesh.MovesInWind && !material.IsTransparent) item.Features |= ShaderFeatures.Wind;
        if (item.Rim.W > 0) item.Features |= ShaderFeatures.Rim;
        if (look.isOnShow) item.Features |= ShaderFeatures.OnShow;
        if (material.Shader is null)
            item.Spared = look.Spared;
        if (Outlook is null || material.IsTransparent)
            return;
        if (pose < 0 && mesh.Tiles?[part] is { } tiles)
            Divide(tiles);
        else
            PutOff(ref item, pose < 0 ? rows.Around(mesh.Bounds, item.WindReach) : look.Reach);
    }

    /// <summary>Puts the tiles that may be seen in place of the last item. Neighbours stay one.</summary>
    private void Divide(MeshTile[] tiles)
    {
        var (whole, key) = (items[--count], keys[count]);
        var last = -1;
        foreach (ref readonly var tile in tiles.AsSpan())
        {
            var box = whole.Rows.Around(tile.Bounds, whole.WindReach);
            if (!frustum.Sees(box))
                continue;
            if (last >= 0 && items[last].First + items[last].Count == tile.First && !Outlook!.Hides(box))
            {
                items[last].Count += tile.Count;
                continue;
            }
            ref var item = ref Append(key);
            item = whole;
            (item.First, item.Count) = (tile.First, tile.Count);
            if (!PutOff(ref item, box))
                last = count - 1;
        }
    }

    /// <summary>What was hidden in the last picture is drawn after all else that is solid, if it shows by then.</summary>
    private bool PutOff(ref DrawItem last, in Bounds box)
    {
        if (!Outlook!.Hides(box))
            return false;
        last.Hidden = box;
        keys[count - 1] |= Late;
        return true;
    }

    /// <summary>All quads from this one on to the last, as one thing.</summary>
    public void AddQuads(Material material, int first, Vector3 center)
    {
        if (quads.Count == first)
            return;
        ref var item = ref Next(material, Vector3.Distance(center, eye), 0, 0, isSkinned: false);
        (item.Mesh, item.First, item.Count) = (null, first, quads.Count - first);
        (item.Rows, item.Rim, item.Pose) = (ObjectRows.Identity, default, -1);
    }

    /// <summary>Only what is solid throws a shadow; holes let light through.</summary>
    public void AddShadow(Mesh mesh, Material[] materials, in ObjectRows rows, int pose = -1)
    {
        var isPlain = true;
        foreach (var material in materials)
            isPlain &= !material.IsTransparent && !material.IsCutout;
        for (var i = 0; i < (isPlain ? 1 : materials.Length); i++)
        {
            if (materials.Length == 0 || materials[i].IsTransparent)
                continue;
            var material = isPlain ? Material.Default : materials[i];
            ref var item = ref Next(material, 0, mesh.Number, i, pose >= 0);
            (item.Mesh, item.First, item.Count) = (mesh, isPlain ? 0 : mesh.Parts[i].FirstIndex, isPlain ? mesh.Indices.Length : mesh.Parts[i].IndexCount);
            (item.Rows, item.Rim, item.Pose) = (rows, default, pose);
            if (mesh.MovesInWind) item.Features |= ShaderFeatures.Wind;
        }
    }

    /// <summary>Sorts and draws all that was added.</summary>
    /// <param name="features">What every program of this pass has to do.</param>
    /// <param name="keepsCoverage">The picture's opacity says what is covered; else it says what glows.</param>
    /// <param name="betweenSolidAndClear">Draws the sky, behind all solid things and before those one can look through.</param>
    public void Draw(ShaderFeatures features, bool keepsCoverage = false, Action? betweenSolidAndClear = null)
    {
        Array.Sort(keys, order, 0, count);
        var end = MakeBatches();
        objects.Upload();
        poses.Upload();
        var late = 0;
        while (late < end && items[order[batches[late].First]] is { Hidden.IsEmpty: true } item && !item.Features.HasFlag(ShaderFeatures.Transparent))
            late++;
        var state = new DrawState(features, quads, keepsCoverage, TextureHalvings);
        Sift(0, late);
        Draw(0, late, ref state);
        if (Outlook is not null)
        {
            Outlook.Read();
            if (Sieve is not null)
                Draw(0, late, ref state, isUncovered: true);
            end = LeaveOutHidden(late, end);
        }
        var clear = late;
        while (clear < end && !items[order[batches[clear].First]].Features.HasFlag(ShaderFeatures.Transparent))
            clear++;
        Sift(late, clear);
        Draw(late, clear, ref state);
        betweenSolidAndClear?.Invoke();
        state = new DrawState(features, quads, keepsCoverage, TextureHalvings);
        Sift(clear, end);
        Draw(clear, end, ref state);
        // What stays behind would hold the meshes and textures of a scene that is gone.
        Array.Clear(items, 0, count);
    }

    /// <summary>Begins to pick the triangles of these batches.</summary>
    private void Sift(int from, int to)
    {
        if (Sieve is null)
            return;
        Sieve.Clear();
        foreach (var (first, _, _) in batches.AsSpan(from, to - from))
            Sieve.Add(items[order[first]]);
        Sieve.Start();
    }

    /// <param name="from">The first batch.</param>
    /// <param name="to">The one after the last.</param>
    /// <param name="state">What is set already.</param>
    /// <param name="isUncovered">Only triangles that the last picture hid and this one doesn't.</param>
    private void Draw(int from, int to, ref DrawState state, bool isUncovered = false)
    {
        var unpainted = 0;
        for (var i = from; i < to; i++)
        {
            var (first, length, offset) = batches[i];
            ref var item = ref items[order[first]];
            var corners = isUncovered ? Sieve!.Uncover(i - from) : item.Mesh is null || Sieve is null ? item.Count * length : Sieve.CountOf(i - from);
            if (corners == 0)
                continue;
            Calls++;
            objects.Bind(ShaderProgram.ObjectsBlock, offset);
            if (item.Pose >= 0)
                poses.Bind(item.Pose);
            state.Draw(item, length, Sieve, i - from);
            unpainted += corners;
            if (unpainted < Portion || RenderModule.HasGraphicsCard)
                continue;
            Gl.Flush();
            unpainted = 0;
        }
    }

    private ref DrawItem Next(Material material, float distance, int mesh, int part, bool isSkinned)
    {
        var features = material.Features;
        if (isSkinned) features |= ShaderFeatures.Skinned;
        // Clear things last and from the back. Solid ones in coarse rings from the front, so that near things hide far ones
        // before those cost anything, and within a ring equal next to equal.
        ref var item = ref Append(material.IsTransparent
            ? Clear | ((ulong)(uint.MaxValue - BitConverter.SingleToUInt32Bits(distance)) << 16) | (uint)(count & 0xFFFF)
            : ((ulong)(distance < 6 ? 0 : distance < 25 ? 1 : 2) << 60) | ((ulong)features << 56)
                | ((ulong)(material.ShaderOrLit.Number & 0xFF) << 48) | ((ulong)material.Number << 32) | ((ulong)mesh << 16) | (uint)(part & 0xFFFF));
        item.Material = material;
        item.Features = features;
        (item.Spared, item.Finish, item.Hidden) = (ShaderFeatures.None, null, default);
        return ref item;
    }

    private ref DrawItem Append(ulong key)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref order, count * 2);
        }
        (keys[count], order[count]) = (key, count);
        return ref items[count++];
    }

    /// <summary>Moves up the batches behind them and tells where the last one ends.</summary>
    private int LeaveOutHidden(int from, int to)
    {
        var end = from;
        for (var i = from; i < to; i++)
            if (!AreHidden(batches[i].First, batches[i].Length))
                batches[end++] = batches[i];
        return end;
    }

    private bool AreHidden(int first, int length)
    {
        for (var i = first; i < first + length; i++)
            if (items[order[i]].Hidden is var box && (box.IsEmpty || !Outlook!.Hides(box)))
                return false;
        return true;
    }

    private int MakeBatches()
    {
        var made = 0;
        for (var i = 0; i < count;)
        {
            ref var first = ref items[order[i]];
            var length = 1;
            while (Sieve is null && i + length < count && length < MostObjects && items[order[i + length]].IsTwinOf(first))
                length++;
            var rows = objects.Take(length * ObjectSize, out var offset);
            for (var j = 0; j < length; j++)
            {
                ref var item = ref items[order[i + j]];
                (rows[j * 4], rows[j * 4 + 1], rows[j * 4 + 2], rows[j * 4 + 3]) = (item.Rows.X, item.Rows.Y, item.Rows.Z, item.Rim);
            }
            if (made == batches.Length)
                Array.Resize(ref batches, made * 2);
            batches[made++] = (i, length, offset);
            i += length;
        }
        return made;
    }
}
