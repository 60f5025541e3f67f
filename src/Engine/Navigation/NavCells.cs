namespace Sixfold.Engine;

/// <summary>
/// Every place of one cell where a walker finds ground and room above it, with the four neighbours that can be reached from there: +X, +Z,
/// -X, -Z.
/// </summary>
internal sealed class NavCells
{
    private const int Near = 2, Aslant = 3;

    public NavCells(NavColumns columns, NavSettings settings)
    {
        (Settings, OriginX, OriginZ, Width, Depth) = (settings, columns.OriginX, columns.OriginZ, columns.Width, columns.Depth);
        Starts = new int[Width * Depth + 1];
        var floors = new List<float>(Width * Depth);
        var rooms = new List<float>(Width * Depth);
        var areas = new List<byte>(Width * Depth);
        for (var column = 0; column < Width * Depth; column++)
        {
            Starts[column] = floors.Count;
            for (var at = columns.First(column); at >= 0; at = columns.At(at).Next)
            {
                ref readonly var ground = ref columns.At(at);
                var ceiling = ground.Next >= 0 ? columns.At(ground.Next).Bottom : float.PositiveInfinity;
                if (ground.Kind >= NavSolid.Steep || ceiling - ground.Top < settings.Height)
                    continue;
                floors.Add(ground.Floor);
                rooms.Add(ceiling);
                areas.Add(ground.Kind);
            }
        }
        Starts[^1] = floors.Count;
        Floors = [.. floors];
        Areas = [.. areas];
        Links = new int[Floors.Length * 4];
        Link([.. rooms]);
        IsOpen = KeepOff();
    }

    public NavSettings Settings { get; }

    public int OriginX { get; }

    public int OriginZ { get; }

    public int Width { get; }

    public int Depth { get; }

    /// <summary>Where each column's places begin; one more at the end.</summary>
    public int[] Starts { get; }

    public float[] Floors { get; }

    public byte[] Areas { get; }

    /// <summary>Four for each place; -1 where there is no way.</summary>
    public int[] Links { get; }

    /// <summary>False near walls and edges, where a walker's middle can't be.</summary>
    public bool[] IsOpen { get; }

    private void Link(float[] ceilings)
    {
        Array.Fill(Links, -1);
        for (var z = 0; z < Depth; z++)
            for (var x = 0; x < Width; x++)
            {
                var column = z * Width + x;
                for (var at = Starts[column]; at < Starts[column + 1]; at++)
                {
                    if (x + 1 < Width)
                        Link(at, column + 1, 0, ceilings);
                    if (z + 1 < Depth)
                        Link(at, column + Width, 1, ceilings);
                }
            }
    }

    private void Link(int from, int column, int side, float[] ceilings)
    {
        for (var to = Starts[column]; to < Starts[column + 1]; to++)
        {
            if (MathF.Abs(Floors[to] - Floors[from]) > Settings.Climb)
                continue;
            if (Math.Min(ceilings[to], ceilings[from]) - Math.Max(Floors[to], Floors[from]) < Settings.Height - 0.1f)
                continue;
            // Between two levels that both fit, the nearer one is the way.
            var known = Links[from * 4 + side];
            if (known >= 0 && MathF.Abs(Floors[known] - Floors[from]) <= MathF.Abs(Floors[to] - Floors[from]))
                continue;
            if (known >= 0)
                Links[known * 4 + side + 2] = -1;
            Links[from * 4 + side] = to;
            Links[to * 4 + side + 2] = from;
        }
    }

    /// <summary>Measures the way to the nearest border, over two sweeps, and closes what is nearer than a walker's radius.</summary>
    private bool[] KeepOff()
    {
        var way = new byte[Floors.Length];
        for (var at = 0; at < way.Length; at++)
        {
            way[at] = IsInside(at) ? byte.MaxValue : (byte)0;
        }
        for (var at = 0; at < way.Length; at++)
            Shorten(at, 2, 3);
        for (var at = way.Length - 1; at >= 0; at--)
            Shorten(at, 0, 1);
        // A border cell's middle is half a cell inside, and a cell counts as filled when anything reaches into it.
        var least = Near * (int)MathF.Ceiling(Settings.Radius / Settings.Cell - 0.76f);
        return Array.ConvertAll(way, w => w >= least);

        // A corner that only touches the cell diagonally counts as just as near: a walker who cuts such corners gets caught between two of
        // them.
        bool IsInside(int at)
        {
            for (var side = 0; side < 4; side++)
                if (Links[at * 4 + side] is not (>= 0 and var next) || Links[next * 4 + (side + 1) % 4] < 0)
                    return false;
            return true;
        }

        void Shorten(int at, int side, int other)
        {
            Take(at, Links[at * 4 + side], Near);
            Take(at, Links[at * 4 + other], Near);
            if (Links[at * 4 + side] is >= 0 and var first)
            {
                Take(at, Links[first * 4 + other], Aslant);
                Take(at, Links[first * 4 + (other ^ 2)], Aslant);
            }
            if (Links[at * 4 + other] is >= 0 and var second)
            {
                Take(at, Links[second * 4 + side], Aslant);
                Take(at, Links[second * 4 + (side ^ 2)], Aslant);
            }
        }

        void Take(int at, int from, int step)
        {
            if (from >= 0 && way[from] + step < way[at])
                way[at] = (byte)(way[from] + step);
        }
    }
}
