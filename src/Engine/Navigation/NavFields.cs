using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Lays cells together to the largest rectangles found on the way, and finds their openings.</summary>
internal sealed class NavFields
{
    private readonly NavCells cells;
    private readonly List<Rectangle> rectangles = [];

    public NavFields(NavCells cells)
    {
        this.cells = cells;
        FieldOf = new int[cells.Floors.Length];
        Array.Fill(FieldOf, -1);
        for (var z = 0; z < cells.Depth; z++)
            for (var x = 0; x < cells.Width; x++)
            {
                var column = z * cells.Width + x;
                for (var at = cells.Starts[column]; at < cells.Starts[column + 1]; at++)
                    if (FieldOf[at] < 0 && cells.IsOpen[at])
                        Lay(at, x, z);
            }
        Open();
    }

    /// <summary>For each place the index of its field; -1 where no walker can stand.</summary>
    public int[] FieldOf { get; }

    public List<NavMesh.Field> Fields { get; } = [];

    public List<NavMesh.Opening> Openings { get; } = [];

    private void Lay(int start, int x, int z)
    {
        var (width, depth) = Grow(start, 0, 1);
        var (otherDepth, otherWidth) = Grow(start, 1, 0);
        if (otherWidth * otherDepth > width * depth)
            (width, depth) = (otherWidth, otherDepth);
        var row = start;
        for (var i = 0; i < depth; i++)
        {
            var at = row;
            for (var j = 0; j < width; j++)
            {
                FieldOf[at] = rectangles.Count;
                at = cells.Links[at * 4];
            }
            row = cells.Links[row * 4 + 1];
        }
        rectangles.Add(new Rectangle(start, x + cells.OriginX, z + cells.OriginZ, width, depth));
    }

    /// <summary>As long as possible to one side, then as many such rows as fit beside it.</summary>
    private (int Length, int Rows) Grow(int start, int side, int other)
    {
        var length = 1;
        for (var at = cells.Links[start * 4 + side]; IsFree(at, start); at = cells.Links[at * 4 + side])
            length++;
        var rows = 1;
        for (var row = start; ; rows++)
        {
            var next = cells.Links[row * 4 + other];
            if (!IsFree(next, start))
                return (length, rows);
            var (at, above) = (next, row);
            for (var i = 1; i < length; i++)
            {
                at = cells.Links[at * 4 + side];
                above = cells.Links[above * 4 + side];
                if (!IsFree(at, start) || cells.Links[above * 4 + other] != at)
                    return (length, rows);
            }
            row = next;
        }
    }

    private bool IsFree(int at, int like) => at >= 0 && FieldOf[at] < 0 && cells.IsOpen[at] && cells.Areas[at] == cells.Areas[like];

    private void Open()
    {
        var islands = new int[rectangles.Count];
        for (var i = 0; i < islands.Length; i++)
            islands[i] = i;
        var ends = new int[rectangles.Count + 1];
        for (var i = 0; i < rectangles.Count; i++)
        {
            var r = rectangles[i];
            var corner = r.Start;
            OpenSide(i, corner, 0, 3, r.Width);
            OpenSide(i, corner, 1, 2, r.Depth);
            for (var j = 1; j < r.Depth; j++)
                corner = cells.Links[corner * 4 + 1];
            OpenSide(i, corner, 0, 1, r.Width);
            corner = r.Start;
            for (var j = 1; j < r.Width; j++)
                corner = cells.Links[corner * 4];
            OpenSide(i, corner, 1, 0, r.Depth);
            ends[i + 1] = Openings.Count;
            for (var j = ends[i]; j < ends[i + 1]; j++)
                islands[Root(i)] = Root(Openings[j].To);
        }
        var size = cells.Settings.Cell;
        for (var i = 0; i < rectangles.Count; i++)
        {
            var r = rectangles[i];
            var middle = new Vector3((r.X + r.Width / 2f) * size, cells.Floors[r.Start], (r.Z + r.Depth / 2f) * size);
            Fields.Add(new NavMesh.Field(middle, cells.Areas[r.Start], Root(i), ends[i], ends[i + 1]));
        }

        int Root(int i)
        {
            while (islands[i] != i)
                i = islands[i] = islands[islands[i]];
            return i;
        }
    }

    /// <summary>Walks along one side, cell by cell, and joins neighbours that belong to one field.</summary>
    private void OpenSide(int field, int start, int along, int outward, int length)
    {
        var run = new Run(-1, 0, start, start);
        var at = start;
        for (var i = 0; i < length; i++)
        {
            var beyond = cells.Links[at * 4 + outward];
            var to = beyond < 0 ? -1 : FieldOf[beyond];
            if (to != run.To)
            {
                Open(rectangles[field], run, i, outward);
                run = new Run(to, i, at, at);
            }
            run = run with { Last = at };
            at = cells.Links[at * 4 + along];
        }
        Open(rectangles[field], run, length, outward);
    }

    private void Open(Rectangle r, Run run, int end, int outward)
    {
        if (run.To < 0)
            return;
        // The ends stay half a cell inside, so that walkers don't brush along the walls beside an opening.
        var (low, high) = (run.Begin + 0.5f, end - 0.5f);
        var border = outward switch { 0 => r.X + r.Width, 1 => r.Z + r.Depth, 2 => r.X, _ => r.Z };
        var a = outward is 1 or 3 ? new Vector3(r.X + low, 0, border) : new Vector3(border, 0, r.Z + low);
        var b = outward is 1 or 3 ? new Vector3(r.X + high, 0, border) : new Vector3(border, 0, r.Z + high);
        a = a * cells.Settings.Cell + new Vector3(0, cells.Floors[run.First], 0);
        b = b * cells.Settings.Cell + new Vector3(0, cells.Floors[run.Last], 0);
        // Going towards -Z the left is -X, towards +X it is -Z.
        var ahead = (outward is 0 or 2 ? Vector3.UnitX : Vector3.UnitZ) * (outward < 2 ? 0.5f : -0.5f) * cells.Settings.Cell;
        Openings.Add(outward is 0 or 3 ? new NavMesh.Opening(run.To, a, b, ahead) : new NavMesh.Opening(run.To, b, a, ahead));
    }

    private readonly record struct Run(int To, int Begin, int First, int Last);

    private readonly record struct Rectangle(int Start, int X, int Z, int Width, int Depth);
}
