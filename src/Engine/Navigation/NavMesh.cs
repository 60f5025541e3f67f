using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Walkable ground: rectangles of cells in which one can go straight from any point to any other, and the openings between
/// them. Never changes once made, so a new one can be prepared while this one serves.
/// </summary>
internal sealed class NavMesh
{
    private readonly NavCells cells;
    private readonly float cell;
    private readonly int[] fieldOf;

    public NavMesh(NavCells cells)
    {
        this.cells = cells;
        cell = cells.Settings.Cell;
        var fields = new NavFields(cells);
        (fieldOf, Fields, Openings) = (fields.FieldOf, [.. fields.Fields], [.. fields.Openings]);
    }

    public Field[] Fields { get; }

    public Opening[] Openings { get; }

    public int FieldIndex(int place) => fieldOf[place];

    public int IslandAt(int place) => Fields[fieldOf[place]].Island;

    /// <summary>
    /// The nearest place to stand within a distance, -1 when there is none; <paramref name="found"/> lies on the ground. An island
    /// of -1 takes any.
    /// </summary>
    public int Nearest(Vector3 point, float distance, int areas, out Vector3 found, int island = -1)
    {
        found = point;
        var middleX = (int)MathF.Floor(point.X / cell) - cells.OriginX;
        var middleZ = (int)MathF.Floor(point.Z / cell) - cells.OriginZ;
        var most = (int)Math.Min(distance / cell + 1, cells.Width + cells.Depth + Math.Max(Math.Abs(middleX), Math.Abs(middleZ)));
        var best = distance * distance;
        var place = -1;
        // From outside, the first ring is the one that touches the grid.
        for (var ring = Math.Max(Outside(middleX, cells.Width), Outside(middleZ, cells.Depth)); ring <= most; ring++)
        {
            var least = (ring - 1) * cell;
            if (ring > 1 && least * least > best)
                break;
            for (var z = Math.Max(0, middleZ - ring); z <= Math.Min(cells.Depth - 1, middleZ + ring); z++)
            {
                // Only the ring's border: whole rows at its ends, two cells in between.
                var isRow = Math.Abs(z - middleZ) == ring;
                var end = Math.Min(cells.Width - 1, middleX + ring);
                for (var x = isRow ? Math.Max(0, middleX - ring) : middleX - ring; x <= end; x += isRow ? 1 : ring * 2)
                {
                    if (x < 0)
                        continue;
                    var column = z * cells.Width + x;
                    for (var at = cells.Starts[column]; at < cells.Starts[column + 1]; at++)
                    {
                        if (fieldOf[at] < 0 || (areas >> cells.Areas[at] & 1) == 0 || (island >= 0 && IslandAt(at) != island))
                            continue;
                        var near = Clamp(point, x, z, cells.Floors[at]);
                        var far = Vector3.DistanceSquared(near, point);
                        if (far <= best)
                            (best, place, found) = (far, at, near);
                    }
                }
            }
        }
        if (place >= 0)
            found.Y = HeightAt(place, found);
        return place;
    }

    /// <summary>
    /// Walks straight from a place towards a point, as far as there is ground; answers the last place, and the last point on it.
    /// </summary>
    public int Walk(int from, Vector3 start, Vector3 end, int areas, out Vector3 last, out bool isThere)
    {
        var way = new Vector2(end.X - start.X, end.Z - start.Z);
        var x = (int)MathF.Floor(start.X / cell);
        var z = (int)MathF.Floor(start.Z / cell);
        var endX = (int)MathF.Floor(end.X / cell);
        var endZ = (int)MathF.Floor(end.Z / cell);
        var (sideX, sideZ) = (way.X > 0 ? 0 : 2, way.Y > 0 ? 1 : 3);
        var stepX = way.X == 0 ? float.PositiveInfinity : cell / MathF.Abs(way.X);
        var stepZ = way.Y == 0 ? float.PositiveInfinity : cell / MathF.Abs(way.Y);
        var nextX = way.X == 0 ? float.PositiveInfinity : ((way.X > 0 ? x + 1 : x) * cell - start.X) / way.X;
        var nextZ = way.Y == 0 ? float.PositiveInfinity : ((way.Y > 0 ? z + 1 : z) * cell - start.Z) / way.Y;
        var at = from;
        for (var left = Math.Abs(endX - x) + Math.Abs(endZ - z); left > 0; left--)
        {
            var isX = nextX < nextZ;
            var t = isX ? nextX : nextZ;
            var next = cells.Links[at * 4 + (isX ? sideX : sideZ)];
            if (next < 0 || fieldOf[next] < 0 || (areas >> cells.Areas[next] & 1) == 0)
            {
                // A little back, so that the point stays in the last cell.
                var back = Math.Clamp(t - 0.002f / Math.Max(way.Length(), 0.001f), 0, 1);
                last = start + (end - start) * back;
                last.Y = HeightAt(at, last);
                isThere = false;
                return at;
            }
            at = next;
            if (isX)
                nextX += stepX;
            else
                nextZ += stepZ;
        }
        last = end;
        last.Y = HeightAt(at, end);
        isThere = true;
        return at;
    }

    /// <summary>Between the cells' middles the ground is taken as even.</summary>
    public float HeightAt(int place, Vector3 point)
    {
        var x = point.X / cell - MathF.Floor(point.X / cell) - 0.5f;
        var z = point.Z / cell - MathF.Floor(point.Z / cell) - 0.5f;
        var floor = cells.Floors[place];
        var across = cells.Links[place * 4 + (x > 0 ? 0 : 2)];
        var along = cells.Links[place * 4 + (z > 0 ? 1 : 3)];
        if (across >= 0)
            floor += (cells.Floors[across] - cells.Floors[place]) * MathF.Abs(x);
        if (along >= 0)
            floor += (cells.Floors[along] - cells.Floors[place]) * MathF.Abs(z);
        return floor;
    }

    /// <summary>How many cells a place lies beyond the first or last of a row.</summary>
    private static int Outside(int at, int count) => Math.Max(0, Math.Max(-at, at - count + 1));

    private Vector3 Clamp(Vector3 point, int x, int z, float floor) =>
        new(Inside(point.X, (x + cells.OriginX) * cell), floor, Inside(point.Z, (z + cells.OriginZ) * cell));

    /// <summary>Points from outside come a little further in, so that rounding doesn't put them into the next cell.</summary>
    private float Inside(float value, float low)
    {
        var edge = cell * 0.01f;
        return value < low ? low + edge : value >= low + cell ? low + cell - edge : value;
    }

    /// <summary>A rectangle of ground. Fields of one island are reachable from each other.</summary>
    public readonly record struct Field(Vector3 Middle, byte Area, int Island, int FirstOpening, int EndOpening);

    /// <summary>A line on the border to another field. Seen on the way through, <paramref name="Left"/> is on the left.</summary>
    /// <param name="Ahead">Half a cell on the way through: from the border to the middle of the cells beyond.</param>
    public readonly record struct Opening(int To, Vector3 Left, Vector3 Right, Vector3 Ahead);
}
