using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// The solid world as columns of cells, each with its filled stretches from below to above. A region can be emptied and filled
/// anew while the rest stays.
/// </summary>
internal sealed class NavColumns
{
    /// <summary>Tops this close together are one surface.</summary>
    private const float SameHeight = 0.02f;

    /// <summary>Almost 500 metres square.</summary>
    private const long MostColumns = 6_000_000;

    private readonly float cell;
    private readonly float leastUp;
    private readonly int[] first;
    private Stretch[] pool = new Stretch[1024];
    private int used;
    private int free = -1;

    // What one convex solid covers of each cell, before it is filled in.
    private readonly Cover[] cover;

    public NavColumns(Vector3 min, Vector3 max, NavSettings settings)
    {
        cell = settings.Cell;
        leastUp = MathF.Cos(float.DegreesToRadians(settings.MaxSlope));
        OriginX = (int)MathF.Floor(min.X / cell) - 1;
        OriginZ = (int)MathF.Floor(min.Z / cell) - 1;
        Width = (int)MathF.Ceiling(max.X / cell) + 1 - OriginX;
        Depth = (int)MathF.Ceiling(max.Z / cell) + 1 - OriginZ;
        if ((long)Width * Depth > MostColumns)
            throw new InvalidOperationException($"the colliders from {min} to {max} lie too far apart for one walkable ground.");
        first = new int[Width * Depth];
        cover = new Cover[Width * Depth];
        Array.Fill(first, -1);
    }

    /// <summary>In cells, counted from the world's origin.</summary>
    public int OriginX { get; }

    public int OriginZ { get; }

    public int Width { get; }

    public int Depth { get; }

    /// <summary>The lowest filled stretch of a column; -1 when it is empty.</summary>
    public int First(int column) => first[column];

    public ref readonly Stretch At(int index) => ref pool[index];

    public bool Holds(Vector3 min, Vector3 max)
    {
        var (x0, z0, x1, z1) = Region(min, max);
        return x0 >= 0 && z0 >= 0 && x1 < Width && z1 < Depth;
    }

    /// <summary>Empties the columns that a box touches and fills them again with all that reaches in.</summary>
    public void Refill(Vector3 min, Vector3 max, List<NavSolid> solids)
    {
        var (x0, z0, x1, z1) = Region(min, max);
        (x0, z0, x1, z1) = (Math.Max(x0, 0), Math.Max(z0, 0), Math.Min(x1, Width - 1), Math.Min(z1, Depth - 1));
        for (var z = z0; z <= z1; z++)
            for (var x = x0; x <= x1; x++)
            {
                ref var start = ref first[z * Width + x];
                while (start >= 0)
                {
                    var next = pool[start].Next;
                    pool[start].Next = free;
                    free = start;
                    start = next;
                }
            }
        foreach (var solid in solids)
            Fill(solid, x0, z0, x1, z1);
    }

    private (int X0, int Z0, int X1, int Z1) Region(Vector3 min, Vector3 max) =>
        ((int)MathF.Floor(min.X / cell) - OriginX, (int)MathF.Floor(min.Z / cell) - OriginZ, (int)MathF.Floor(max.X / cell) - OriginX, (int)MathF.Floor(max.Z / cell) - OriginZ);

    private void Fill(NavSolid solid, int x0, int z0, int x1, int z1)
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (var point in solid.Points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        var box = Region(min, max);
        (x0, z0, x1, z1) = (Math.Max(x0, box.X0), Math.Max(z0, box.Z0), Math.Min(x1, box.X1), Math.Min(z1, box.Z1));
        if (x0 > x1 || z0 > z1)
            return;
        Span<Vector3> face = stackalloc Vector3[32];
        for (var i = 0; i < solid.Faces.Length;)
        {
            var corners = Math.Min(solid.Faces[i++], 12);
            for (var j = 0; j < corners; j++)
                face[j] = solid.Points[solid.Faces[i + j]];
            i += corners;
            var normal = Vector3.Cross(face[1] - face[0], face[2] - face[0]);
            var up = normal.LengthSquared() > 1e-14f ? Vector3.Normalize(normal).Y : 0;
            Cut(face[..corners], up, x0, z0, x1, z1);
            if (!solid.IsConvex)
                Pour(solid, x0, z0, x1, z1);
        }
        if (solid.IsConvex)
            Pour(solid, x0, z0, x1, z1);
    }

    /// <summary>Cuts a face along the cells' borders and notes how high and low it is in each.</summary>
    private void Cut(ReadOnlySpan<Vector3> face, float up, int x0, int z0, int x1, int z1)
    {
        Span<Vector3> rest = stackalloc Vector3[32];
        Span<Vector3> row = stackalloc Vector3[32];
        Span<Vector3> rowRest = stackalloc Vector3[32];
        Span<Vector3> piece = stackalloc Vector3[32];
        Span<Vector3> spare = stackalloc Vector3[32];
        var (low, high) = (face[0], face[0]);
        foreach (var point in face)
            (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
        var box = Region(low, high);
        face.CopyTo(rest);
        var restCount = face.Length;
        for (var z = box.Z0; z <= Math.Min(box.Z1, z1) && restCount > 0; z++)
        {
            Split(rest[..restCount], 2, (OriginZ + z + 1) * cell, row, out var rowCount, spare, out restCount);
            spare[..restCount].CopyTo(rest);
            if (z < z0 || rowCount == 0)
                continue;
            row[..rowCount].CopyTo(rowRest);
            var rowRestCount = rowCount;
            for (var x = box.X0; x <= Math.Min(box.X1, x1) && rowRestCount > 0; x++)
            {
                Split(rowRest[..rowRestCount], 0, (OriginX + x + 1) * cell, piece, out var pieceCount, spare, out rowRestCount);
                spare[..rowRestCount].CopyTo(rowRest);
                if (x < x0 || pieceCount == 0)
                    continue;
                var (bottom, top) = (piece[0].Y, piece[0].Y);
                for (var i = 1; i < pieceCount; i++)
                    (bottom, top) = (Math.Min(bottom, piece[i].Y), Math.Max(top, piece[i].Y));
                cover[z * Width + x].Add(bottom, top, up);
            }
        }
    }

    private static void Split(ReadOnlySpan<Vector3> polygon, int axis, float at, Span<Vector3> below, out int belowCount, Span<Vector3> above, out int aboveCount)
    {
        (belowCount, aboveCount) = (0, 0);
        var previous = polygon[^1];
        var before = previous[axis] - at;
        var (isBelow, isAbove) = (false, false);
        foreach (var point in polygon)
        {
            var now = point[axis] - at;
            isBelow |= now < 0;
            isAbove |= now > 0;
            if ((before < 0 && now > 0) || (before > 0 && now < 0))
                below[belowCount++] = above[aboveCount++] = previous + (point - previous) * (before / (before - now));
            if (now <= 0)
                below[belowCount++] = point;
            if (now >= 0)
                above[aboveCount++] = point;
            (previous, before) = (point, now);
        }
        // A mere touch is no part.
        if (!isAbove)
            aboveCount = 0;
        else if (!isBelow)
            belowCount = 0;
    }

    private void Pour(NavSolid solid, int x0, int z0, int x1, int z1)
    {
        for (var z = z0; z <= z1; z++)
            for (var x = x0; x <= x1; x++)
            {
                ref var covered = ref cover[z * Width + x];
                if (!covered.IsTouched)
                    continue;
                var kind = solid.Kind == NavSolid.Blocked ? NavSolid.Blocked : covered.Up >= leastUp ? solid.Kind : NavSolid.Steep;
                Add(z * Width + x, covered.Bottom, covered.Top, covered.Floor, kind);
                covered = default;
            }
    }

    /// <summary>What overlaps becomes one; the higher top stays the ground.</summary>
    private void Add(int column, float bottom, float top, float floor, byte kind)
    {
        var previous = -1;
        var at = first[column];
        while (at >= 0 && pool[at].Bottom <= top)
        {
            ref var known = ref pool[at];
            var next = known.Next;
            if (known.Top < bottom)
            {
                (previous, at) = (at, next);
                continue;
            }
            if (known.Top > top + SameHeight)
                (top, floor, kind) = (known.Top, known.Floor, known.Kind);
            else if (known.Top >= top - SameHeight)
                (top, floor, kind) = (Math.Max(top, known.Top), Math.Max(floor, known.Floor), Stronger(kind, known.Kind));
            bottom = Math.Min(bottom, known.Bottom);
            known.Next = free;
            free = at;
            if (previous < 0)
                first[column] = next;
            else
                pool[previous].Next = next;
            at = next;
        }
        var made = free;
        if (made >= 0)
        {
            free = pool[made].Next;
        }
        else
        {
            if (used == pool.Length)
                Array.Resize(ref pool, used * 2);
            made = used++;
        }
        pool[made] = new Stretch { Bottom = bottom, Top = top, Floor = floor, Kind = kind, Next = at };
        if (previous < 0)
            first[column] = made;
        else
            pool[previous].Next = made;
    }

    private static byte Stronger(byte a, byte b) => a == NavSolid.Steep ? b : b == NavSolid.Steep ? a : Math.Max(a, b);

    public struct Stretch
    {
        public float Bottom, Top;

        /// <summary>Height of the ground in the middle of the cell.</summary>
        public float Floor;

        public byte Kind;

        /// <summary>The next one above; -1 for the last.</summary>
        public int Next;
    }

    private struct Cover
    {
        public float Bottom, Top, Floor, Up;
        public bool IsTouched;

        public void Add(float bottom, float top, float up)
        {
            if (!IsTouched)
            {
                (IsTouched, Bottom, Top, Floor, Up) = (true, bottom, top, (bottom + top) / 2, up);
                return;
            }
            Bottom = Math.Min(Bottom, bottom);
            // Sides reach as high as the top they border on; the flatter face is the one to stand on.
            if (top > Top + SameHeight || (top > Top - SameHeight && up > Up))
                (Floor, Up) = ((bottom + top) / 2, up);
            Top = Math.Max(Top, top);
        }
    }
}
